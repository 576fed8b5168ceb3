namespace Client;

/// <summary>Texts and actions for the buttons of a promotion.</summary>
public readonly record struct GamePopupArgs
{
    public Action? onPosBtnClicked { get; init; }
    public string posBtnText { get; init; }
    public Action? onNegBtnClicked { get; init; }
    public string? negBtnText { get; init; }
    public Action? onCloseBtnClicked { get; init; }
    public Action? onDismiss { get; init; }
    public bool allowCloseOnTap { get; init; }
    public string headerMsg { get; init; }
}
