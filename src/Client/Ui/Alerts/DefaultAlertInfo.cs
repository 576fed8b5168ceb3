namespace Client;

/// <summary>What an alert says and what its buttons do. A button shows only when its action is given.</summary>
public sealed class DefaultAlertInfo
{
    /// <summary>For a button that only closes the alert.</summary>
    public static readonly Action JustClose = () => { };

    public string title = "";
    public string? message;

    /// <summary>In place of a message that changes from second to second. Null: it has lost its sense, and the alert closes as by its close button.</summary>
    public Func<string?>? LiveMessage;
    public Action? onCloseBtnClicked;
    public Action? onClickOfPosBtn;
    public string? posBtnText;
    public Action? onClickOfNegBtn;
    public string? negBtnText;

    /// <summary>A tap on any button closes the alert before it acts.</summary>
    public bool allowCloseOnBtnTap = true;
    public Sprite? iconSprite;
    public bool showCloseBtn;

    /// <summary>A mark by which the caller finds its alert again.</summary>
    public string? uniqueIdForScreen;
    public PopUp.Id screenId = ScreenId.DefaultAlertDialogId;
    public string subDescTxt = "";

    /// <summary>The word that must be typed, in alerts that ask for one.</summary>
    public string confirmTxt = "";
    public bool canShowOutAnimation = true;
    public bool canCloseViaBackButton = true;

    /// <summary>Nothing is lost when that one takes its place: this one only tells something, or the answers are the same.</summary>
    public bool GivesWayTo(DefaultAlertInfo next)
    {
        // Who still wants to quit asks again.
        if (uniqueIdForScreen == MatchQuitting.kQuestion) return true;
        if (uniqueIdForScreen != null || next.uniqueIdForScreen != null) return uniqueIdForScreen == next.uniqueIdForScreen;
        bool onlyTells = onClickOfNegBtn == null && onCloseBtnClicked == null && (onClickOfPosBtn ?? JustClose) == JustClose;
        return onlyTells || (onClickOfPosBtn == next.onClickOfPosBtn && onClickOfNegBtn == next.onClickOfNegBtn);
    }
}
