using QZ.Core.Maps;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Card of an item that a level unlocks. The player can claim or buy it there, and then equip it.</summary>
public sealed class LevelProgressRewardItem : Cell
{
    /// <summary>Type of the items that are modes or maps.</summary>
    const string kFeature = "feat";
    const string kPod = "pod", kEventLocation = "Level_Up";
    const float kAppearTime = 0.25f, kAppearInterval = 0.04f, kAppearScale = 0.6f, kPulseScale = 1.1f, kPulseTime = 0.4f, kToastHeight = 546;

    [Field] RewardCard mCard = null!;
    [Field] Label m_rewardTypeTxt = null!;
    [Field] Button m_purchaseButton = null!;
    [Field] Node m_lockedState = null!;

    GameElement mItem = null!;

    /// <summary>The level that unlocks the item, counted from 0.</summary>
    int mCardLevel;
    bool mIsBusy;

    static LevelManager Levels => LevelManager.Instance;
    static GameManager Game => GameManager.GetInstance();

    bool IsFree => Levels.IsFreeReward(mItem.Id, mCardLevel);
    bool IsOwned => Game.IsItemOwned(mItem.Id) || Levels.IsRewardClaimedFor(mItem.Id);

    /// <summary>True for a mode or map that no tier of IQ points unlocks.</summary>
    static bool IsComingSoon(GameElement item) => Game.configData?.iqLevelData.GetIQLevelForUnlockedItem(item.Id) is null;

    /// <summary>True if the item is equipped; null if it can't be equipped.</summary>
    bool? IsEquipped => Wearing.IsEquipped(mItem);

    bool CanEquip => IsOwned && IsEquipped == false;
    bool CanInteractWithPurchaseBtn => !mIsBusy && (!IsOwned || CanEquip);

    protected override void OnCreated() => m_purchaseButton.Tapped += OnPurchaseButtonClicked;

    // Equipping the item of one card can unequip the item of another.
    protected override void OnEnabled() => Game.OnProfileStatsUpdated += OnRecordChanged;
    protected override void OnDisabled() => Game.OnProfileStatsUpdated -= OnRecordChanged;

    /// <summary>Lets the main button's keys claim a free item. Each press claims only one item. The keys never buy an item.</summary>
    protected override void OnFrame()
    {
        if (!MainKey.IsPressUnhandled || mItem == null) return;
        if (IsFree && !IsOwned) MainKey.Press(m_purchaseButton);
    }

    public void InitializeRewardCard(string rewardId, int cardLevel)
    {
        mItem = GameElementManager.GetGameElementById(rewardId)!;
        mCardLevel = cardLevel;
        mIsBusy = false;
        StopPulse();
        Node.Name = $"LevelReward_{cardLevel}_{rewardId}";
        var detail = Show(mCard, rewardId, cardLevel);
        ShowKind(m_rewardTypeTxt, detail);
        ShowButton();
    }

    /// <summary>Shows a reward on a card, and returns the reward's details.</summary>
    public static LevelUpRewardStoreDetail Show(RewardCard card, string rewardId, int level)
    {
        var detail = new LevelUpRewardStoreDetail(rewardId, level);
        card.Show(Rarity.Parse(detail.Rarity), LevelManager.GetRewardIconFor(rewardId), detail.Name, AmountText(rewardId, level));
        return detail;
    }

    /// <summary>
    /// Text in the card's corner: the number of coins or gems, "PET" for a pod, the hero's name for a skin, or the level for a decor pack, counted
    /// from 0. Empty for other items.
    /// </summary>
    static string AmountText(string rewardId, int level)
    {
        if (LobbyPropManager.Instance.IsOfferProp(rewardId)) return $"{level}";
        var element = GameElementManager.GetGameElementById(rewardId);
        if (element is { Type: StoreItemType.Coins or StoreItemType.Gem })
            return RewardLook.AmountOf(new() { ItemId = element.Type, Quantity = element.Value });
        if (element?.Type == kPod) return ScriptLocalization.Get("PET");
        return OwnerOf(rewardId) is { } hero ? ScriptLocalization.Format("FOR_HERO", hero.HeroName.ToUpperInvariant()) : "";
    }

    /// <summary>Shows the kind of a reward on a tag, or hides the tag if the kind has no name.</summary>
    public static void ShowKind(Label kind, LevelUpRewardStoreDetail detail)
    {
        kind.Text = detail.TypeName;
        kind.Node.Parent!.Active = kind.Text.Length > 0;
    }

    /// <summary>The hero to which a skin belongs; null for other items.</summary>
    static HeroData? OwnerOf(string skinId) =>
        OfferGoods.SkinOf(skinId) is { } skin ? Game.HeroManager?.HeroConfiguration.GetHeroDataWithBaseId(skin.BaseHeroId) : null;

    /// <summary>Makes the card pop up. Cards with a higher index follow a little later.</summary>
    public void PopIn(int index)
    {
        Tween.StopAll(Node);
        Node.Scale = new(kAppearScale);
        Node.ScaleTo(1, 1, kAppearTime).After(kAppearInterval * index).With(Ease.OutBack);
    }

    /// <summary>Makes the button pulse, unless it is disabled.</summary>
    public void PulseButton()
    {
        if (m_purchaseButton.Interactable) m_purchaseButton.Node.ScaleTo(kPulseScale, kPulseScale, kPulseTime).Loop(times: -1, LoopKind.Back);
    }

    void OnRecordChanged(ProfileStats stats)
    {
        if (mItem != null) ShowButton();
    }

    void ShowButton()
    {
        bool isReached = ProfileStats.Mine.GetPlayerLevel() >= mCardLevel;
        bool isFeature = mItem.Type == kFeature;
        m_lockedState.Active = !isReached;
        // For a mode or map, the button only says that it is unlocked or coming soon, so it is hidden until the level is reached.
        m_purchaseButton.Node.Active = isReached || !isFeature;
        m_purchaseButton.Interactable = isReached && !isFeature && CanInteractWithPurchaseBtn;
        m_purchaseButton.Style = GetButtonStyle();
        if (mIsBusy) SetButton(PROCESSING);
        else if (isFeature) ShowTerms(mItem, mCardLevel, m_purchaseButton);
        else if (IsOwned) SetButton(IsEquipped switch { true => EQUIPPED, false => Wearing.WordFor(mItem), null => CLAIMED });
        else if (IsFree) SetButton(CLAIM);
        else ShowTerms(mItem, mCardLevel, m_purchaseButton);
    }

    string GetButtonStyle()
    {
        if (mItem.Type == kFeature) return "bare";
        if (IsOwned) return "secondary";
        return IsFree ? "good" : "primary";
    }

    /// <summary>Shows the price of an item on a button, or a text such as "FREE".</summary>
    public static void ShowTerms(GameElement item, int level, Button tag)
    {
        if (item.Type == kFeature) Show(IsComingSoon(item) ? COMING_SOON : UNLOCKED, currency: null);
        else if (Levels.IsFreeReward(item.Id, level)) Show(FREE, currency: null);
        else if (CustomizationUtil.GetPartInfoForItemWithId(item.Id) is { } part) Levels.GetPurchaseButtonInfo(level, part, Show);
        else Show(item.CurrentPriceStr, item.DefaultCurrencyType);

        void Show(string text, string? currency) => tag.ShowPrice(text, currency == null ? null : Content.Get<Sprite>(currency));
    }

    void SetButton(string text) => m_purchaseButton.ShowPrice(text, currencyIcon: null);

    void OnPurchaseButtonClicked()
    {
        if (mIsBusy || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        bool isPurchase = !IsFree && !IsOwned;
        QZ_SoundManager.Instance.PlayAudioClip(isPurchase ? AudioClipHandler.ClickBuy : AudioClipHandler.ClickPositive);
        if (IsOwned) OnEquipBtnClicked(mItem);
        else if (IsFree) ClaimFreeReward(mItem, mCardLevel);
        else OnBuyButtonTap(mItem);
    }

    void OnEquipBtnClicked(GameElement item)
    {
        // For an emote, the player first chooses which one to replace. If they cancel that, there is no response to wait for.
        if (item.Type != StoreItemType.Emote) SetBusy();
        Wearing.PutOn(item, isWorn => ReportAnswer(item, isWorn));
    }

    void OnBuyButtonTap(GameElement item)
    {
        if (item.Type == kPod)
        {
            PetShopScript.Open(PetShopTab.ePod, item.Id);
            UIManager.Instance.CloseScreen(ScreenId.ProgressRoadScreendId, playAnimation: false);
            return;
        }
        SetBusy();
        QZPopUpManager.PurchaseUIController.PurchaseItem(new(item)
        {
            purchaseCallback = response => OnAnswer(item, response.IsSuccess),
            hasIt = () => Game.IsItemOwned(item.Id),
            via = new(eventLocation: kEventLocation),
        });
    }

    void StopPulse()
    {
        Tween.StopAll(m_purchaseButton.Node);
        m_purchaseButton.Node.Scale = Vector2.One;
    }

    void SetBusy()
    {
        StopPulse();
        mIsBusy = true;
        ShowButton();
    }

    void ClaimFreeReward(GameElement item, int level)
    {
        SetBusy();
        Levels.ClaimLevelReward(item, isSuccess =>
        {
            if (!isSuccess)
            {
                ReportAnswer(item, isSuccess: false);
                return;
            }
            LogClaimTransaction(item, level);
            // A pod is of no use before it has hatched, so it hatches at once. If it doesn't, the player has already seen a notice.
            if (item.Type == kPod) Wearing.PutOn(item, isHatched => OnAnswer(item, isHatched));
            else ReportAnswer(item, isSuccess: true);
            ExplainUse(item);
        });
    }

    /// <summary>Explains what a claimed consumable, such as a key, is for, since it doesn't appear anywhere on this screen.</summary>
    static void ExplainUse(GameElement item)
    {
        if (!item.IsConsumable || item.Description.Length == 0 || item.Type is StoreItemType.Coins or StoreItemType.Gem or kPod) return;
        ToastMessageHandler.Instance?.ShowToastmessage($"{ScriptLocalization.Get(item.Name)}: {ScriptLocalization.Get(item.Description)}", kToastHeight);
    }

    static void LogClaimTransaction(GameElement item, int level) => GameAnalyticsEventTracker.Instance.LogTransactionForAction(
        GameAnalyticsEventTracker.kInGame, transactionName: GameAnalyticsEventTracker.LevelupTransaction,
        action: $"LVL_{level + 1}", actionType: GameAnalyticsEventTracker.LevelupTransaction, [new() { ItemId = item.Id, Quantity = 1 }]);

    /// <summary>Like <see cref="OnAnswer"/>, but first shows an error message after a failure. Purchases and hatching pods show their own.</summary>
    void ReportAnswer(GameElement item, bool isSuccess)
    {
        if (!isSuccess) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        OnAnswer(item, isSuccess);
    }

    /// <summary>Updates the card after a response, unless it shows another item by then.</summary>
    void OnAnswer(GameElement item, bool isSuccess)
    {
        if (isSuccess) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
        if (!this.IsAlive() || mItem != item) return;
        mIsBusy = false;
        ShowButton();
        if (isSuccess) mCard.Node.Punch(new(0.12f, 0.12f), time: 0.35f, swings: 2);
    }
}
