namespace Client;

/// <summary>Shows prices on large buttons.</summary>
static class PriceButton
{
    /// <summary>
    /// Shows a price or another text, with a caption. A button with a price has no ring, since Enter and Space press the button with the ring and mustn't spend
    /// anything.
    /// </summary>
    /// <param name="currencyIcon">Icon of the currency; null if the text isn't a price.</param>
    /// <param name="caption">Term of the caption. By default a price has the caption BUY.</param>
    public static void ShowPrice(this Button button, string text, Sprite? currencyIcon, string? caption = null)
    {
        button.Text = text;
        button.Icon = currencyIcon;
        button.Ring = currencyIcon == null;
        string defaultCaption = currencyIcon != null ? "BUY" : "";
        button.Caption = caption ?? defaultCaption;
    }
}
