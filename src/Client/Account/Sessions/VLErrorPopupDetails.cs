using Api;

namespace Client;

/// <summary>Text of a popup about a refused session or account, and what its buttons do.</summary>
public sealed record VLErrorPopupDetails(ErrorCode ErrorCode, string Message)
{
    public string? Header { get; init; }
    public bool CloseOnTap { get; init; }

    /// <summary>Called when a button is tapped, with true for the one that shows <see cref="PosBtnText"/>.</summary>
    public Action<bool>? PopupBtnClickCallback { get; init; }
    public Action? OnDismiss { get; init; }

    /// <summary>Severity of the error. <see cref="VLSessionErrorListener"/> only reports popups that reach its minimum level.</summary>
    public int ErrorLevel { get; init; }
    public bool ShowClose { get; init; }

    /// <summary>True if the two buttons swap their places.</summary>
    public bool SwapBtnPos { get; init; }
    public string? PosBtnText { get; init; }
    public string? NegBtnText { get; init; }
}
