namespace Client;

/// <summary>A price on a large button says above it what it pays, and is paid by no key.</summary>
static class PriceButton
{
    /// <param name="coin">Of a price; null for words, which speak for themselves.</param>
    /// <param name="deed">The term of what the button does, if that is not to buy.</param>
    public static void ShowPrice(this Button button, string text, Sprite? coin, string? deed = null)
    {
        button.Text = text;
        button.Icon = coin;
        button.Ring = coin == null;
        button.Caption = deed ?? (coin != null ? "BUY" : "");
    }
}
