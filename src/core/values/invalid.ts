/** A validation message with the row that it is about, named by that row's `data-field`. */
export interface Invalid {
  message: string
  field: string
}

export const invalid = (field: string, message: string): Invalid => ({ field, message })
