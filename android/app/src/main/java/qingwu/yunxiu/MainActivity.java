package qingwu.yunxiu;

import android.os.Bundle;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        EdgeToEdge.enable(this);
        super.onCreate(savedInstanceState);
        // A phone without a web view has no bridge, and says so.
        if (bridge != null) bridge.getWebView().setWebChromeClient(new FullScreenClient(bridge));
    }
}
