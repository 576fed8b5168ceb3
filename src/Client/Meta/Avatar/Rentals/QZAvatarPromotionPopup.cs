/*
 * Advertises skins from an offer, or the paid skins the player can buy if the caller passes none.
 * OnPush stores the caller's buttons, skins and colour in fields, then fills the character
 * displays from them. The tap handlers, attached in OnSetup, read those fields only when tapped,
 * so they act on the offer shown last.
 */
namespace Client;

/// <summary>Advertises up to three skins, with buttons that the caller defines.</summary>
public sealed class QZAvatarPromotionPopup : PopUp
{
    [Field] Label m_headerTxt = null!;
    [Field] Button m_posBtn = null!;
    [Field] Button m_negBtn = null!;
    [Field] Button m_closeBtn = null!;

    /// <summary>The displays on the left, in the middle and on the right.</summary>
    [Field] List<MirrorCharacterDisplay> m_characters = [];

    GamePopupArgs popupArgs;
    List<StoreItem> itemsToShow = [];
    ColorInfo? avatarColor;

    public static void Open(OutfitOffer offer) => UIManager.Instance.QueuePush(
        ScreenId.AvatarChangePopUpId, new() { ["skns"] = offer.Items, ["clr"] = offer.Colour, ["args"] = offer.Buttons });

    public override void OnSetup()
    {
        m_posBtn.Tapped += () => Choose(popupArgs.onPosBtnClicked);
        m_negBtn.Tapped += () => Choose(popupArgs.onNegBtnClicked);
        m_closeBtn.Tapped += () =>
        {
            Hide();
            popupArgs.onCloseBtnClicked?.Invoke();
        };
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        SetButtonActions(data.TryGet("args", out GamePopupArgs args) ? args : default);
        SetPromotionData(data);
        MirrorCharacterDisplay.PopulateCharacters(m_characters, itemsToShow, avatarColor);
    }

    public override void OnPop()
    {
        // Runs whichever way the popup is closed, so after a button that closes it, onDismiss is
        // called in addition to that button's own action.
        popupArgs.onDismiss?.Invoke();
        PopFinished();
    }

    void SetButtonActions(GamePopupArgs args)
    {
        popupArgs = args;
        Show(m_posBtn, args.onPosBtnClicked, args.posBtnText);
        Show(m_negBtn, args.onNegBtnClicked, args.negBtnText);
        if (!string.IsNullOrEmpty(args.headerMsg)) m_headerTxt.Text = args.headerMsg;
    }

    void SetPromotionData(Data data)
    {
        avatarColor = data.TryGet("clr", out ColorInfo? color) ? color : null;
        var offered = data.TryGet("skns", out List<StoreItem>? skins) ? skins : GameManager.GetInstance().GetPaidSkinsToBuy();
        // Skins beyond the number of displays are dropped: of five offered with three displays,
        // the first three are shown.
        itemsToShow = [.. (offered ?? []).Take(m_characters.Count)];
    }

    void Choose(Action? action)
    {
        // The close is requested before the action runs. Without allowCloseOnTap the popup stays
        // open and the action has to close it.
        if (popupArgs.allowCloseOnTap) Hide();
        action?.Invoke();
    }

    void Hide() => UIManager.Instance.CloseScreen(ScreenId.AvatarChangePopUpId);

    static void Show(Button button, Action? action, string? text)
    {
        // A button without an action is hidden. An empty text leaves the label as it is.
        button.Node.Active = action != null;
        if (!string.IsNullOrEmpty(text)) button.Text = text;
    }
}
