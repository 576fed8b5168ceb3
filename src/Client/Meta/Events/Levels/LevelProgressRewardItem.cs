using QZ_MiniTasks;

namespace Client;

/// <summary>One thing that a level brings: free to take, or on sale from there on.</summary>
public sealed class LevelProgressRewardItem : Cell
{
    const string kFeature = "feat";

    [Field] RewardCard mCard = null!;
    [Field] Button m_purchaseButton = null!;
    [Field] Node m_lockedState = null!;

    GameElement mItem = null!;
    int mCardLevel;
    bool mIsBusy;

    static LevelManager Levels => LevelManager.Instance;

    bool IsFree => Levels.IsFreeReward(mItem.Id, mCardLevel);
    bool IsOwned => PurchaseManager.Instance.IsItemPurchased(mItem.Id) || Levels.IsRewardClaimedFor(mItem.Id);

    protected override void OnCreated() => m_purchaseButton.Tapped += OnPurchaseButtonClicked;

    public void InitializeRewardCard(string rewardId, int cardLevel)
    {
        (mItem, mCardLevel, mIsBusy) = (GameElementManager.GetGameElementById(rewardId)!, cardLevel, false);
        mCard.Show(Enum.TryParse(mItem.Rarity, true, out ItemRarity rarity) ? rarity : ItemRarity.Free, Content.Get<Sprite>(mItem.Image), ScriptLocalization.Get(mItem.ItemName));
        ShowButton();
    }

    void ShowButton()
    {
        bool isReached = new ProfileStats(VLSDKManager.CurrentPlayerGame).GetPlayerLevel() >= mCardLevel, isFeature = mItem.Type == kFeature;
        m_lockedState.Active = !isReached;
        bool canPress = isReached && !isFeature && !IsOwned;
        m_purchaseButton.Node.Active = isReached;
        m_purchaseButton.Interactable = canPress;
        m_purchaseButton.Style = IsFree ? "good" : "primary";
        m_purchaseButton.Icon = canPress && !IsFree ? Content.Get<Sprite>(mItem.DefaultCurrencyType) : null;
        m_purchaseButton.Text = isFeature ? QZ_UI_Screen_Strings.UNLOCKED
            : IsOwned ? QZ_UI_Screen_Strings.CLAIMED
            : IsFree ? QZ_UI_Screen_Strings.CLAIM : mItem.CurrentPriceStr;
    }

    void OnPurchaseButtonClicked()
    {
        if (mIsBusy || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        mIsBusy = true;
        QZ_SoundManager.Instance.PlayAudioClip(IsFree ? "Click_Positive" : "Click_Buy");
        var item = mItem;
        if (IsFree) Levels.ClaimLevelReward(item, success => OnAnswer(item, success ? null : ErrorMessages.GENERIC_ERROR_MESSAGE));
        else
            PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
            {
                itemId = item.Id,
                currencyTypeUsed = item.DefaultCurrencyType,
                callback = response => OnAnswer(item, response.IsSuccess ? null : PurchaseManager.Instance.GetErrorMessageForPurchaseFailReason(response.FailureReason)),
            }, "Progress_Road");
    }

    /// <summary>By then the card may show another thing.</summary>
    void OnAnswer(GameElement item, string? trouble)
    {
        if (trouble != null) QZPopUpManager.Instance?.ShowDefaultAlertDialog(trouble, onClickOfPosBtn: () => { }, posBtnText: QZ_UI_Screen_Strings.OK);
        else QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
        if (!this.IsAlive() || mItem != item) return;
        mIsBusy = false;
        ShowButton();
    }
}
