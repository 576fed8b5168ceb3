using Api;

namespace Client;

/// <summary>What a popup about a refused session or account shows, and what its buttons do.</summary>
public sealed record VLErrorPopupDetails(ErrorCode ErrorCode, string Message)
{
    public string? Header { get; init; }
    public bool CloseOnTap { get; init; }

    /// <summary>True for the button with <see cref="PosBtnText"/>.</summary>
    public Action<bool>? PopupBtnClickCallback { get; init; }
    public Action? OnDismiss { get; init; }

    /// <summary>The weight of the error.</summary>
    public int ErrorLevel { get; init; }
    public bool ShowClose { get; init; }

    /// <summary>The two buttons change places.</summary>
    public bool SwapBtnPos { get; init; }
    public string? PosBtnText { get; init; }
    public string? NegBtnText { get; init; }
}
