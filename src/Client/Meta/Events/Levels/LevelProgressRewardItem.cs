using QZ.Core.Maps;
using QZ_MiniTasks;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>One thing that a level brings: free to take or on sale from there on, and then to be put on.</summary>
public sealed class LevelProgressRewardItem : Cell
{
    const string kFeature = "feat", kPod = "pod", kVia = "Level_Up";
    const float kArrives = 0.25f, kApart = 0.04f, kSmall = 0.6f, kSwollen = 1.1f, kSwells = 0.4f, kAboveBoard = 546;

    [Field] RewardCard mCard = null!;
    [Field] Label m_rewardTypeTxt = null!;
    [Field] Button m_purchaseButton = null!;
    [Field] Node m_lockedState = null!;

    GameElement mItem = null!;
    int mCardLevel;
    bool mIsBusy;

    static LevelManager Levels => LevelManager.Instance;
    static GameManager Game => GameManager.GetInstance();

    bool IsFree => Levels.IsFreeReward(mItem.Id, mCardLevel);
    bool IsOwned => Game.IsItemOwned(mItem.Id) || Levels.IsRewardClaimedFor(mItem.Id);

    /// <summary>A level opens modes and maps of the hidden-role rounds, but not before those can be played.</summary>
    static bool IsStillToCome(GameElement item) => Game.configData?.iqLevelData.GetIQLevelForUnlockedItem(item.Id) is null;

    bool CanInteractWithPurchaseBtn => !mIsBusy && (!IsOwned || IsEquipped == false);

    /// <summary>Null for what is not put on from here.</summary>
    bool? IsEquipped => Wearing.IsEquipped(mItem);

    protected override void OnCreated() => m_purchaseButton.Tapped += OnPurchaseButtonClicked;

    // what is put on here takes another card's place
    protected override void OnEnabled() => Game.OnProfileStatsUpdated += OnRecordChanged;
    protected override void OnDisabled() => Game.OnProfileStatsUpdated -= OnRecordChanged;

    /// <summary>The key for a screen's main button takes one gift after the other, and buys nothing.</summary>
    protected override void OnFrame()
    {
        if (MainKey.IsCalled && mItem != null && IsFree && !IsOwned) MainKey.Press(m_purchaseButton);
    }

    public void InitializeRewardCard(string rewardId, int cardLevel)
    {
        mItem = GameElementManager.GetGameElementById(rewardId)!;
        mCardLevel = cardLevel;
        mIsBusy = false;
        Rest();
        Node.Name = $"LevelReward_{cardLevel}_{rewardId}";
        ShowKind(m_rewardTypeTxt, Show(mCard, rewardId, cardLevel));
        ShowButton();
    }

    /// <summary>
    /// A thing that a level brings, on any card. Each level may have a decor pack; they tell themselves apart by it.
    /// A heap of coins says how many it holds, a pod that a pet is in it, and a skin whose it is.
    /// </summary>
    public static LevelUpRewardStoreDetail Show(RewardCard card, string rewardId, int level)
    {
        var detail = new LevelUpRewardStoreDetail(rewardId, level);
        string amount = LobbyPropManager.Instance.IsOfferProp(rewardId) ? $"{level}"
            : GameElementManager.GetGameElementById(rewardId) is { Type: StoreItemType.Coins or StoreItemType.Gem } heap
                ? RewardLook.AmountOf(new() { ItemId = heap.Type, Quantity = heap.Value })
            : detail.Type == kPod ? ScriptLocalization.Get("PET")
            : OwnerOf(rewardId) is { } hero ? ScriptLocalization.Format("FOR_HERO", hero.HeroName.ToUpperInvariant())
            : "";
        card.Show(Rarity.Parse(detail.Rarity), LevelManager.GetRewardIconFor(rewardId), detail.Name, amount);
        return detail;
    }

    /// <summary>On a tag of its own, which is gone where nothing needs to be said.</summary>
    public static void ShowKind(Label kind, LevelUpRewardStoreDetail thing)
    {
        kind.Text = thing.TypeName;
        kind.Node.Parent!.Active = kind.Text.Length > 0;
    }

    /// <summary>The only hero who can wear it.</summary>
    static HeroData? OwnerOf(string skinId) =>
        OfferGoods.SkinOf(skinId) is { } skin ? Game.HeroManager?.HeroConfiguration.GetHeroDataWithBaseId(skin.BaseHeroId) : null;

    /// <summary>One after the other, when their level comes into focus.</summary>
    public void Arrive(int place)
    {
        Tween.StopAll(Node);
        Node.Scale = new(kSmall);
        Node.ScaleTo(1, 1, kArrives).After(kApart * place).With(Ease.OutBack);
    }

    /// <summary>The button swells and shrinks until it is pressed.</summary>
    public void Beckon()
    {
        if (m_purchaseButton.Interactable) m_purchaseButton.Node.ScaleTo(kSwollen, kSwollen, kSwells).Loop(-1, LoopKind.Back);
    }

    void OnRecordChanged(ProfileStats stats)
    {
        if (mItem != null) ShowButton();
    }

    /// <summary>What lies ahead shows already what it will cost.</summary>
    void ShowButton()
    {
        bool isReached = ProfileStats.Mine.GetPlayerLevel() >= mCardLevel, isFeature = mItem.Type == kFeature;
        m_lockedState.Active = !isReached;
        m_purchaseButton.Node.Active = isReached || !isFeature;
        m_purchaseButton.Interactable = isReached && !isFeature && CanInteractWithPurchaseBtn;
        m_purchaseButton.Style = isFeature ? "bare" : IsOwned ? "secondary" : IsFree ? "good" : "primary";
        if (mIsBusy) SetButton(PROCESSING);
        else if (IsOwned && !isFeature) SetButton(IsEquipped switch { true => EQUIPPED, false => Wearing.WordFor(mItem), null => CLAIMED });
        else if (IsFree && !isFeature) SetButton(CLAIM);
        else ShowTerms(mItem, mCardLevel, m_purchaseButton);
    }

    /// <summary>What the player has to give for it when the level has come.</summary>
    public static void ShowTerms(GameElement item, int level, Button tag)
    {
        if (item.Type == kFeature) Show(IsStillToCome(item) ? COMING_SOON : UNLOCKED, null);
        else if (Levels.IsFreeReward(item.Id, level)) Show(FREE, null);
        else if (CustomizationUtil.GetPartInfoForItemWithId(item.Id) is { } part) Levels.GetPurchaseButtonInfo(level, part, Show);
        else Show(item.CurrentPriceStr, item.DefaultCurrencyType);

        void Show(string text, string? currency) => tag.ShowPrice(text, currency == null ? null : Content.Get<Sprite>(currency));
    }

    void SetButton(string text) => m_purchaseButton.ShowPrice(text, null);

    void OnPurchaseButtonClicked()
    {
        if (mIsBusy || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        QZ_SoundManager.Instance.PlayAudioClip(IsFree || IsOwned ? AudioClipHandler.ClickPositive : AudioClipHandler.ClickBuy);
        if (IsOwned) OnEquipBtnClicked(mItem);
        else if (IsFree) ClaimFreeReward(mItem, mCardLevel);
        else OnBuyButtonTap(mItem);
    }

    void OnEquipBtnClicked(GameElement item)
    {
        // who leaves the choice of a face's place has asked for nothing
        if (item.Type != StoreItemType.Emote) Wait();
        Wearing.PutOn(item, isWorn => TellAnswer(item, isWorn));
    }

    void OnBuyButtonTap(GameElement item)
    {
        if (item.Type == kPod)
        {
            PetShopScript.Open(PetShopTab.ePod, item.Id);
            UIManager.Instance.CloseScreen(ScreenId.ProgressRoadScreendId, false);
            return;
        }
        Wait();
        QZPopUpManager.PurchaseUIController.PurchaseItem(new(item)
        {
            purchaseCallback = response => OnAnswer(item, response.IsSuccess),
            hasIt = () => Game.IsItemOwned(item.Id),
            via = new(eventLocation: kVia),
        });
    }

    void Rest()
    {
        Tween.StopAll(m_purchaseButton.Node);
        m_purchaseButton.Node.Scale = Vector2.One;
    }

    void Wait()
    {
        Rest();
        mIsBusy = true;
        ShowButton();
    }

    void ClaimFreeReward(GameElement item, int level)
    {
        Wait();
        Levels.ClaimLevelReward(item, isSuccess =>
        {
            if (isSuccess) LogClaimTransaction(item, level);
            // nobody wants the egg
            if (isSuccess && item.Type == kPod) Wearing.PutOn(item, isHatched => OnAnswer(item, isHatched));
            else TellAnswer(item, isSuccess);
            if (isSuccess) TellUse(item);
        });
    }

    /// <summary>A key or the like goes out of sight: he hears what he has it for.</summary>
    static void TellUse(GameElement item)
    {
        if (!item.IsConsumable || item.Description.Length == 0 || item.Type is StoreItemType.Coins or StoreItemType.Gem or kPod) return;
        ToastMessageHandler.Instance?.ShowToastmessage($"{ScriptLocalization.Get(item.Name)}: {ScriptLocalization.Get(item.Description)}", kAboveBoard);
    }

    static void LogClaimTransaction(GameElement item, int level) => GameAnalyticsEventTracker.Instance.LogTransactionForAction(
        GameAnalyticsEventTracker.kInGame, GameAnalyticsEventTracker.LevelupTransaction,
        $"LVL_{level + 1}", GameAnalyticsEventTracker.LevelupTransaction, [new() { ItemId = item.Id, Quantity = 1 }]);

    void TellAnswer(GameElement item, bool isSuccess)
    {
        if (!isSuccess) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
        OnAnswer(item, isSuccess);
    }

    /// <summary>By then the card may show another thing.</summary>
    void OnAnswer(GameElement item, bool isSuccess)
    {
        if (isSuccess) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.RewardEarnedClip);
        if (!this.IsAlive() || mItem != item) return;
        mIsBusy = false;
        ShowButton();
        if (isSuccess) mCard.Node.Punch(new(0.12f, 0.12f), 0.35f, 2);
    }
}
