/*
 * Tells the player that a currency has run short and leads to the shop. The static Open builds the
 * texts, the shop action and the analytics values, and queues them as screen data. OnPush logs the
 * view and lets OnRefresh choose the picture and copy the texts and actions into the popup. The
 * button handlers are attached once in OnSetup and read the copied fields when tapped, so each
 * refresh changes what they do.
 */
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Tells players that they lack gold or gems, with a button to the shop.</summary>
public sealed class InsufficientFundsPopup : PopUp
{
    const string kAddGem = "Add_Gem", kAddGold = "Add_Gold";

    /// <summary>
    /// Screens that GoToShop closes before it opens the shop. This popup is not among them, because
    /// Choose closes it before the action runs.
    /// </summary>
    static readonly Id[] sClosedForShop =
        [ScreenId.HeroUpgradePopupId, ScreenId.OfferPopup, ScreenId.CrateSlotInfoPopup, ScreenId.PumblePassPopupId, ScreenId.PurchaseInfoAlertId];

    [Field] Node mRibbon = null!;
    [Field] Label mAlertMessageTitle = null!;
    [Field] Label mAlertMessageTxt = null!;
    [Field] Image mPicture = null!;
    [Field] Button mNegBtn = null!;
    [Field] Button mActionBtn = null!;
    [Field] Button mCloseBtn = null!;

    Action? _onActionBtnClicked, _onNegBtnClicked;
    bool mAllowCloseOnButtonTap = true;

    /// <summary>
    /// Any currency other than Gem is treated as coins, in the texts as well as in the picture. No
    /// negative action is set here, so that button stays hidden.
    /// </summary>
    public static void Open(string currencyType, string uiLocation = "", string uiName = "")
    {
        bool isGem = currencyType == GameElementCurrencyType.Gem;
        // If the player has some gems, but too few, the title already says so.
        string reason = "";
        // Coins always get a reason, gems only when the wallet holds less than 1: with 0 gems the
        // player is told so, with 3 the reason stays empty.
        if (!isGem) reason = "You do not have enough coins to purchase this item.";
        else if (PurchaseManager.Instance.GetWalletDetails(currencyType) < 1) reason = "You're out of gems.";
        var data = new Data();
        data.Add("data", new InsufficientFundsInfo
        {
            Title = ScriptLocalization.Get(isGem ? "Not Enough Gems!" : "Not Enough Coins!"),
            Message = $"{ScriptLocalization.Get(reason)} {ScriptLocalization.Get("Visit the shop to get some more!")}".TrimStart(),
            ActionBtnText = QZ_UI_Screen_Strings.GO_TO_STORE,
            OnClickOfActionBtn = () => GoToShop(currencyType),
        });
        // This value has two uses: it is logged with the view, and OnRefresh picks the picture by
        // it.
        data.Add("uitp", isGem ? kAddGem : kAddGold);
        data.Add("uiloc", uiLocation);
        data.Add("uinm", uiName);
        UIManager.Instance.QueuePush(ScreenId.InsufficientFundsPopup, data);
    }

    /// <summary>Opens the shop. First closes the popups that sell items, or the shop would open behind them.</summary>
    internal static void GoToShop(string currencyType, string? baseScreen = null)
    {
        foreach (var screen in sClosedForShop) UIManager.Instance.CloseScreen(screen, playAnimation: false);
        QZPopUpManager.Instance?.ShowStorePopup(currencyType, baseScreen);
    }

    public override void OnSetup() => AddListeners();

    public override void OnPush(Data data)
    {
        PushFinished();
        // Logged here and not in OnRefresh, so that a refresh doesn't count as another view.
        // Without a location nothing is logged.
        if (Text("uiloc").Length > 0) GameAnalyticsEventTracker.Instance.LogUIInteractionEvent("View", Text("uiloc"), Text("uinm"), Text("uitp"));
        OnRefresh(data);

        string Text(string key)
        {
            data.TryGet(key, out string? text);
            return text ?? "";
        }
    }

    public override void OnRefresh(Data data)
    {
        // A missing type leads to the gold picture, but the info under "data" is required, since
        // its fields are read without a null check.
        data.TryGet("uitp", out string? type);
        mPicture.Sprite = Content.Get<Sprite>(type == kAddGem ? "gem_2" : "gold_2");
        ShowInsufficientFundsPopup(data.Get<InsufficientFundsInfo>("data")!);
    }

    public override void OnPop() => PopFinished();

    public void ShowInsufficientFundsPopup(InsufficientFundsInfo info)
    {
        mRibbon.Active = info.Title.Length > 0;
        mAlertMessageTitle.Text = info.Title.ToUpperInvariant();
        mAlertMessageTxt.Text = info.Message;
        _onActionBtnClicked = info.OnClickOfActionBtn;
        _onNegBtnClicked = info.OnClickOfNegativeBtn;
        mAllowCloseOnButtonTap = info.AllowCloseOnBtnTap;
        mActionBtn.Node.Active = _onActionBtnClicked != null;
        mNegBtn.Node.Active = _onNegBtnClicked != null;
        mActionBtn.Text = info.ActionBtnText.ToUpperInvariant();
        // An empty text leaves the button's present label in place, whereas an empty action text
        // would clear the other button.
        if (info.NegativeBtnText.Length > 0) mNegBtn.Text = info.NegativeBtnText.ToUpperInvariant();
    }

    void AddListeners()
    {
        mActionBtn.Tapped += () => Choose(AudioClipHandler.ClickPositive, _onActionBtnClicked);
        mNegBtn.Tapped += () => Choose(AudioClipHandler.ClickNegative, _onNegBtnClicked);
        mCloseBtn.Tapped += HideCurrentPopUp;
    }

    void Choose(string clip, Action? action)
    {
        QZ_SoundManager.Instance.PlayAudioClip(clip);
        // Closing comes first, so that this call can't close a screen that the action opens.
        if (mAllowCloseOnButtonTap) HideCurrentPopUp();
        action?.Invoke();
    }

    void HideCurrentPopUp() => UIManager.Instance.CloseScreen(id, playAnimation: false);
}
