package qingwu.yunxiu;

import android.view.View;
import android.view.ViewGroup;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeWebChromeClient;

/** Lets a video fill the screen, which Capacitor's own client refuses. */
class FullScreenClient extends BridgeWebChromeClient {

    private final ViewGroup window;
    private View video;

    FullScreenClient(Bridge bridge) {
        super(bridge);
        window = (ViewGroup) bridge.getActivity().getWindow().getDecorView();
    }

    @Override
    public void onShowCustomView(View view, CustomViewCallback callback) {
        onHideCustomView();
        video = view;
        window.addView(video, new ViewGroup.LayoutParams(ViewGroup.LayoutParams.MATCH_PARENT, ViewGroup.LayoutParams.MATCH_PARENT));
    }

    @Override
    public void onHideCustomView() {
        window.removeView(video);
        video = null;
    }
}
