namespace Client;

/// <summary>The texts, buttons and options of an alert. Apart from the close button, a button is shown only if it has an action.</summary>
public sealed class DefaultAlertInfo
{
    /// <summary>Action of a button that only closes the alert.</summary>
    public static readonly Action JustClose = () => { };

    public string title = "";
    public string? message;

    /// <summary>
    /// Returns the current message, for alerts whose message changes while they are open. When it returns null, the alert closes as if by its close button.
    /// </summary>
    public Func<string?>? LiveMessage;
    public Action? onCloseBtnClicked;
    public Action? onClickOfPosBtn;
    public string? posBtnText;
    public Action? onClickOfNegBtn;
    public string? negBtnText;

    /// <summary>True if tapping a button closes the alert, before the button's action runs.</summary>
    public bool allowCloseOnBtnTap = true;
    public Sprite? iconSprite;
    public bool showCloseBtn;

    /// <summary>Id by which the caller can close the alert or ask whether it is open.</summary>
    public string? uniqueIdForScreen;
    public PopUp.Id screenId = ScreenId.DefaultAlertDialogId;
    public string subDescTxt = "";

    /// <summary>The word that the player must type, in alerts that ask for one.</summary>
    public string confirmTxt = "";
    public bool canShowOutAnimation = true;
    public bool canCloseViaBackButton = true;

    /// <summary>Whether the next alert may replace this one for good.</summary>
    public bool GivesWayTo(DefaultAlertInfo next)
    {
        // A player who still wants to quit can ask again.
        if (uniqueIdForScreen == MatchQuitting.kQuestion) return true;
        // If one of the two alerts has an id, the other must have the same one.
        if (uniqueIdForScreen != null || next.uniqueIdForScreen != null) return uniqueIdForScreen == next.uniqueIdForScreen;
        bool hasPositiveAction = onClickOfPosBtn != null && onClickOfPosBtn != JustClose;
        bool onlyInforms = !hasPositiveAction && onClickOfNegBtn == null && onCloseBtnClicked == null;
        bool hasSameActions = onClickOfPosBtn == next.onClickOfPosBtn && onClickOfNegBtn == next.onClickOfNegBtn;
        return onlyInforms || hasSameActions;
    }
}
