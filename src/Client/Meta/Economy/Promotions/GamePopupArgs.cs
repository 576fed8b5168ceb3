namespace Client;

/// <summary>Header of a promotion, and the texts and actions of its buttons.</summary>
public readonly record struct GamePopupArgs
{
    public Action? onPosBtnClicked { get; init; }
    public string posBtnText { get; init; }
    public Action? onNegBtnClicked { get; init; }
    public string? negBtnText { get; init; }
    public Action? onCloseBtnClicked { get; init; }

    /// <summary>Called when the popup closes, whichever button the player has used.</summary>
    public Action? onDismiss { get; init; }

    /// <summary>True to close the popup when the player taps its positive or negative button.</summary>
    public bool allowCloseOnTap { get; init; }
    public string headerMsg { get; init; }
}
