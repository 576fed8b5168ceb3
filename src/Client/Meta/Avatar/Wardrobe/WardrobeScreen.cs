using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ.Core;
using QZ_MiniTasks;
using Quorrels.UI;
using Tarsel.Core;
using VelMora.Core;

namespace Client;

/// <summary>
/// A room in which the player dresses: a piece of furniture full of things, the chosen one on a figure, and one button that says how to get it or puts it on.
/// </summary>
public abstract class WardrobeScreen : PopUp
{
    protected const string kIdle = "idle_store";
    const string kProud = "shock_victory", kTour = "inventory", kPlace = "Customize_Store";
    const float kEmoteTime = 2, kSquash = 0.9f, kSquashTime = 0.25f, kProudTime = 1.2f;

    [Field] protected Button m_backButton = null!;
    [Field] protected InventoryScrollView m_PetDexShopView = null!;
    [Field] protected Skeleton mFigure = null!;
    [Field] protected ShopEmoteController m_shopeEmote = null!;
    [Field] protected Label ItemName = null!;
    [Field] protected Panel mNamePlate = null!;
    [Field] protected Button m_purchaseButton = null!;
    [Field] RentalView rentalView = null!;

    /// <summary>Most modes show the hero as he is: that is said before anybody buys a hat.</summary>
    [Field] Node mWornIn = null!;

    /// <summary>The big tin of the colour that is worn, in place of the button.</summary>
    [Field] protected Node CurrentColorHolder = null!;
    [Field] protected Image CurrentColor = null!;

    /// <summary>A word for a host on his first tour of the lobby.</summary>
    [Field] protected Node m_tutorial = null!;
    [Field] Button m_tutorialBtn = null!;

    List<VLCalendarRewardStatus> mCalenderRewards = [];
    protected VLDeeplinkData? deeplinkData;
    Action? backBtnTap;
    Routine? mProud;
    bool mIsBusy;

    protected static GameManager Game => GameManager.GetInstance();

    /// <summary>An answer is on its way.</summary>
    protected bool IsBusy => mIsBusy;
    protected CustomizationTab mCurrTab { get; private set; }
    protected PartInfo? SelectedPart { get; private set; }

    /// <summary>How the shelves are sorted.</summary>
    protected abstract string Way { get; }

    /// <summary>The tab with which the screen opens when no link says another.</summary>
    protected abstract CustomizationTab FirstTab { get; }

    /// <summary>As statistics call the place of a purchase.</summary>
    protected virtual string Shop => "Shop_Store";

    protected static Avatar? GetAvatar() => Game.GetMyProfile().Avatar;

    /// <param name="screen">The wardrobe of outfits or the inventory.</param>
    /// <param name="link">Names what is chosen already.</param>
    public static void Open(Id screen, VLDeeplinkData? link, Action? onBack, bool shouldHideCurrentScreen) =>
        UIManager.Instance.QueuePush(screen, new() { ["dplk"] = link, ["bck"] = onBack }, shouldHideCurrentScreen: shouldHideCurrentScreen);

    public override void OnSetup()
    {
        m_backButton.Tapped += CloseUI;
        m_purchaseButton.Tapped += OnPurchaseButtonClicked;
        m_tutorialBtn.Tapped += OnTutorialBtnClick;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Left += () => QZ_GameEventHandler.Instance().TriggerOnCustomizeStoreOpenedEvent(false);
        backBtnTap = data.TryGet("bck", out Action? back) ? back : null;
        InitializeUI(data.TryGet("dplk", out VLDeeplinkData? link) ? link : null);
        m_tutorial.Active = false;
        if (!GameManager.GetCustonLobbyOnboarding() && Game.currentSelectableLobbyItem == kTour) ShowTutorial();
    }

    void InitializeUI(VLDeeplinkData? deeplinkData)
    {
        (this.deeplinkData, mCurrTab) = (deeplinkData, CustomizationTab.None);
        QZPopUpManager.Instance?.HideEmoteWheel();
        FetchCalenderRewardsData();
        PurchaseManager.Instance.RequestIAPProductData();
        QZ_GameEventHandler.Instance().TriggerOnCustomizeStoreOpenedEvent(true);
        Run(OpenTab(deeplinkData?.Category switch
        {
            StoreItemType.Skin => CustomizationTab.Skin,
            StoreItemType.Hat => CustomizationTab.Hat,
            StoreItemType.Emote => CustomizationTab.Emotes,
            StoreItemType.Pet => CustomizationTab.Pet,
            "color" => CustomizationTab.Color,
            _ => FirstTab,
        }));
    }

    void FetchCalenderRewardsData() => CalendarManager.Instance.GetCalendarRewards(CalendarType.Daily, (_, days) =>
    {
        mCalenderRewards = days;
        if (this.IsAlive()) SetPurchaseButtonUIForPart(SelectedPart);
    });

    void ShowTutorial()
    {
        GameActionManager.LobbyOnBoardingAction.HideInteractablePoint?.Invoke(kTour, false);
        m_tutorial.Active = true;
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        Game.OnProfileStatsUpdated += OnProfileStatsUpdated;
        RentalEventCallbacks.OnRentalExpired += OnRentalExpired;
        GameActionManager.CustomizationUIAction.OnUnlockAdsTimerExpired += OnUnlockAdTimerExpired;
        PlayerTaskManager.OnItemTaskRefreshed += OnPlayerTaskRefreshed;
    }

    protected override void OnDisabled()
    {
        Game.OnProfileStatsUpdated -= OnProfileStatsUpdated;
        RentalEventCallbacks.OnRentalExpired -= OnRentalExpired;
        GameActionManager.CustomizationUIAction.OnUnlockAdsTimerExpired -= OnUnlockAdTimerExpired;
        PlayerTaskManager.OnItemTaskRefreshed -= OnPlayerTaskRefreshed;
        QZ_GameEventHandler.Instance().TriggerOnCustomizeStoreOpenedEvent(false);
    }

    void OnTutorialBtnClick() => CloseUI();

    /// <summary>The way out is the way in. A tour of the lobby goes on to its shop.</summary>
    protected void CloseUI()
    {
        if (m_tutorial.Active) GameActionManager.LobbyOnBoardingAction.ResumeOnboarding?.Invoke();
        m_tutorial.Active = false;
        UIManager.Instance.CloseScreenById(id.name);
        if (backBtnTap == null) WayBack.ToMenu();
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        var back = backBtnTap;
        backBtnTap = null;
        back?.Invoke();
    }

    /// <summary>Opens the screen with that tab, or its first one if it has no such tab.</summary>
    protected abstract IEnumerator OpenTab(CustomizationTab tab);

    protected virtual void ChangeMenuTab(CustomizationTab tab)
    {
        mCurrTab = tab;
        mWornIn.Active = tab == CustomizationTab.Hat;
        m_shopeEmote.HideEmote();
        var items = GetItems(tab);
        // What is worn stands in front; with nothing worn the first thing does that the player has, but no colour is a colour too.
        string chosen = deeplinkData is { Item: { Length: > 0 } wanted } && items.Exists(item => item.Id == wanted) ? wanted
            : items.Find(item => item.IsEquipped)?.Id
                ?? (tab == CustomizationTab.Color ? null : items.Find(item => item.IsOwned) ?? items.FirstOrDefault())?.Id ?? "";
        deeplinkData = null;
        m_PetDexShopView.LoadScrollView(items, Way, chosen, isNew: true, OnPartButtonTapped);
        if (chosen != "") m_PetDexShopView.ScrollToPartInfo(chosen);
        // what was chosen on another tab is neither sold nor lent here
        SelectedPart = null;
        SetPurchaseButtonUIForPart(null);
        Choose(chosen, isTapped: false);
    }

    /// <summary>Fills the shelves anew at the same place, after anything has changed.</summary>
    public void UpdateAvailableParts()
    {
        if (!this.IsAlive() || mCurrTab == CustomizationTab.None) return;
        m_PetDexShopView.LoadScrollView(GetItems(mCurrTab), Way, m_PetDexShopView.SelectedItemId, isNew: false, OnPartButtonTapped);
        SetPurchaseButtonUIForPart(SelectedPart);
    }

    protected virtual List<GridItem> GetItems(CustomizationTab tab) => tab switch
    {
        CustomizationTab.Color => PopulateColors(),
        CustomizationTab.Hat => GetPartsInfo(StoreItemType.Hat),
        CustomizationTab.Skin => GetPartsInfo(StoreItemType.Skin),
        CustomizationTab.Emotes => GetPartsInfo(StoreItemType.Emote),
        CustomizationTab.Pet => GetPartsInfo(StoreItemType.Pet),
        _ => [],
    };

    /// <summary>Shows the thing and its words; the button follows.</summary>
    protected virtual void Choose(string id, bool isTapped)
    {
        if (mCurrTab == CustomizationTab.Color)
        {
            SelectedPart = null;
            if (Game.GameObjectData.Colors.Find(color => IdOf(color) == id) is { } color) ApplyColor(color);
            else ShowColorless();
            return;
        }
        SelectedPart = CustomizationUtil.GetPartInfoForItemWithId(id);
        if (SelectedPart is { } part)
        {
            ShowWords(ScriptLocalization.Get(part.ActualDisplayName), ScriptLocalization.Get(part.desc), part.Rarity);
            if (mCurrTab == CustomizationTab.Emotes) ShowEmotes(part, isTapped);
            else ShowPart(part);
        }
        SetPurchaseButtonUIForPart(SelectedPart);
    }

    protected virtual void ShowWords(string name, string description, string rarity)
    {
        ItemName.Text = name;
        mNamePlate.ShowRarity(rarity);
    }

    protected virtual void ShowPart(PartInfo part)
    {
        // a hero stands there in the outfit that the player has chosen for him, as he does everywhere else
        if (Game.HeroManager?.CurrentHeroInventory?.GetCurrentUpgradeLevel(part.Id) is { } hero)
            AvatarManager.Instance.ShowHero(hero, mFigure, kIdle, true).Forget();
        else CustomizationUtil.UpdateDummyAvatar(mFigure, part, kIdle, true);
        AvatarManager.Instance.SetSpineSkeletonColor(GetAvatar(), mFigure);
    }

    /// <summary>The button's words when a thing has its price; empty shows the price itself. What was won costs nothing.</summary>
    protected virtual string PriceWords(PartInfo part) =>
        part is { RequiresStorePurchase: false, GetGameElement.CurrentPrice: <= 0 } ? QZ_UI_Screen_Strings.CLAIM : "";

    protected virtual void OnPriceTapped(PartInfo part) => Buy(part);

    protected virtual void SetPurchaseButtonUIForPart(PartInfo? part)
    {
        SetRentalUI(part);
        if (part == null)
        {
            SetPurchaseButtonUI(QZ_UI_Screen_Strings.TAP_AN_ITEM, "", "off");
            return;
        }
        var offer = PartOffer.Of(part, mCalenderRewards);
        string words = mIsBusy ? QZ_UI_Screen_Strings.PROCESSING : offer.Way == PartWay.Price ? PriceWords(part) : offer.Text;
        string currency = words == "" && !part.RequiresStorePurchase ? part.GetGameElement?.DefaultCurrencyType ?? "" : "";
        bool isPrice = words == "";
        if (isPrice) words = part.RequiresStorePurchase ? QZ_UI_Screen_Strings.BUY_AT + part.CurrentPriceStr : part.CurrentPriceStr;
        SetPurchaseButtonUI(words, currency, mIsBusy || !offer.LeadsOn ? "off" : offer.Way == PartWay.Level ? "secondary" : "play");
        m_purchaseButton.Ring = !isPrice;
    }

    /// <summary>Beside the button stand the ways without a price: a thing is lent for a clip, or earned with several.</summary>
    void SetRentalUI(PartInfo? part)
    {
        var shown = new RentalViewArgs { itemId = part?.Id ?? "", customizationTab = Pocket };
        if (MayRent && part != null && mCurrTab != CustomizationTab.Pet) shown = shown with
        {
            isOwned = Game.IsItemOwned(part.Id),
            isEquipped = CustomizationUtil.IsPartEquipped(part),
            playerTask = Game.GetAdCurrencyDetails(part.Id) != null ? GetPlayerTask(part.Id, true) : null,
            rentalItem = RentalManager.Instance.GetRentalItem(part.Id),
            rentalDetail = RentalManager.Instance.GetCurrentRental(part.Id),
            onRentalDone = OnRentalDone,
            allowRent = true,
            uiName = "",
            uiLocation = kPlace,
        };
        rentalView.Init(shown);
    }

    /// <summary>Where the rucksack keeps what this tab shows. Moves cost nothing, as colours.</summary>
    InventroyTab Pocket => mCurrTab switch
    {
        CustomizationTab.Skin => InventroyTab.eSkin,
        CustomizationTab.Hat => InventroyTab.eHat,
        CustomizationTab.Emotes => InventroyTab.eEmote,
        CustomizationTab.Color or CustomizationTab.Animation => InventroyTab.eColor,
        _ => InventroyTab.ePet,
    };

    void OnRentalDone(bool isSuccess, string itemId)
    {
        UpdateAvailableParts();
        if (!isSuccess) QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Failed to rent. Try again later."));
        // what the player has turned away from since waits for him
        else if (mCurrTab != CustomizationTab.Emotes && SelectedPart is { } part && part.Id == itemId) EquipAndUpdateUI(part);
    }

    /// <param name="iconName">A currency; empty for none.</param>
    /// <param name="style">Switched "off" it can't be pressed.</param>
    protected void SetPurchaseButtonUI(string text, string iconName, string style)
    {
        m_purchaseButton.ShowPrice(text, iconName != "" ? IconManager.Instance.GetIconSprite(iconName) : null);
        m_purchaseButton.Style = style;
        m_purchaseButton.Interactable = style != "off";
    }

    /// <summary>Whether the button has taken off what is worn.</summary>
    protected virtual bool TakeOff() => false;

    void OnPurchaseButtonClicked()
    {
        if (SelectedPart is not { } part || mIsBusy || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (TakeOff()) return;
        var offer = PartOffer.Of(part, mCalenderRewards);
        QZ_SoundManager.Instance.PlayAudioClip(offer.Way == PartWay.Owned ? "Click_Equip" : "Click_Default");
        switch (offer.Way)
        {
            case PartWay.Owned: EquipAndUpdateUI(part); break;
            case PartWay.GiftToday: QZPopUpManager.Instance?.ShowCalenderPopup(); break;
            case PartWay.Level: ProgressRoadScreen.Open(offer.Number - 1); break;
            case PartWay.LevelReward when part.GetGameElement is { } reward:
                SetBusy(true);
                LevelManager.Instance.ClaimLevelReward(reward, isSuccess =>
                {
                    if (!isSuccess) ToastMessageHandler.TellFailureAboveWares();
                    OnGot(part, isSuccess);
                });
                break;
            case PartWay.Price: OnPriceTapped(part); break;
        }
    }

    protected void Buy(PartInfo part)
    {
        if (part.GetGameElement is not { } item) return;
        SetBusy(true);
        QZPopUpManager.PurchaseUIController.PurchaseItem(new(item)
        {
            purchaseCallback = response =>
            {
                if (response.IsSuccess)
                {
                    CustomizationUtil.SendAnalyticsDataFor("buy", mCurrTab, part.ActualDisplayName);
                    QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated?.Invoke(
                        true, response.CurrencyTypeUsed, (int)item.GetCurrentPrice(response.CurrencyTypeUsed));
                }
                OnGot(part, response.IsSuccess);
            },
            hasIt = () => PartOffer.OfOwner(part) != null,
            via = new(eventLocation: Shop),
        });
    }

    void OnGot(PartInfo part, bool isSuccess)
    {
        if (!this.IsAlive()) return;
        SetBusy(false);
        if (!isSuccess)
        {
            m_purchaseButton.Refuse();
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip("Coin_Spend");
        // A bought emote waits until the player says in whose place it comes, and so does whatever he has turned away from since.
        if (mCurrTab != CustomizationTab.Emotes && SelectedPart?.Id == part.Id) EquipAndUpdateUI(part);
        UpdateAvailableParts();
    }

    /// <summary>Marks and figure follow the record, so a refusal leaves them as they were.</summary>
    protected virtual void EquipAndUpdateUI(PartInfo part)
    {
        if (mCurrTab == CustomizationTab.Emotes)
        {
            EmoteShopReplacementScreen.Open(part, isTakenIn =>
            {
                UpdateAvailableParts();
                if (isTakenIn) return;
                ToastMessageHandler.TellFailureAboveWares();
                if (this.IsAlive()) m_purchaseButton.Refuse();
            });
            return;
        }
        if (Game.GetMyProfile().Avatar == null) return;
        SetBusy(true);
        Action<Avatar> done = look => OnAvatarUpdated(part, look.ToEquippedItems().ContainsValue(part.Id));
        if (mCurrTab == CustomizationTab.Pet) Game.UpdatePet(part.Id, done);
        else Game.EquipAvatar(part, done);
    }

    void OnAvatarUpdated(PartInfo part, bool isWorn)
    {
        if (!this.IsAlive()) return;
        SetBusy(false);
        UpdateAvailableParts();
        if (!isWorn)
        {
            m_purchaseButton.Refuse();
            ToastMessageHandler.TellFailureAboveWares();
            return;
        }
        CustomizationUtil.SendAnalyticsDataFor("equip", mCurrTab, part.ActualDisplayName);
        QZ_SoundManager.Instance.PlayAudioClip("Outfit_On");
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        if (mCurrTab == CustomizationTab.Pet) GameActionManager.PetShopUIAction.OnPetChange?.Invoke();
        if (SelectedPart?.Id != part.Id || mCurrTab == CustomizationTab.Pet) return;
        Stop(mProud);
        mProud = Run(BeProud());
    }

    IEnumerator BeProud()
    {
        mFigure.Play(0, kProud, false);
        yield return Wait.AppSeconds(kProudTime);
        SetPlayerIdlePose();
    }

    protected void SetPlayerIdlePose() => mFigure.Play(0, kIdle, true);

    protected void SetBusy(bool isBusy)
    {
        mIsBusy = isBusy;
        SetPurchaseButtonUIForPart(SelectedPart);
    }

    void OnPartButtonTapped(GridItem item)
    {
        m_PetDexShopView.Select(item.Id);
        Choose(item.Id, isTapped: true);
        if (mCurrTab == CustomizationTab.Color && Game.GameObjectData.Colors.Find(color => IdOf(color) == item.Id) is { } chosen) SelectColor(chosen);
        Tween.StopAll(mFigure.Node);
        mFigure.Node.Scale = new(1, kSquash);
        mFigure.Node.ScaleTo(1, 1, kSquashTime).With(Ease.OutBack);
    }

    /// <summary>A colour is put on at once; the figure shows in any case what holds in the end.</summary>
    void SelectColor(ColorInfo color) => Game.UpdatePlayerColor(color, look =>
    {
        bool isWorn = look.Color == color.Id;
        if (isWorn) CustomizationUtil.SendAnalyticsDataFor("equip", CustomizationTab.Color, color.Name);
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        if (!this.IsAlive()) return;
        UpdateAvailableParts();
        if (isWorn || mCurrTab != CustomizationTab.Color) return;
        QZ_SoundManager.Instance.PlayAudioClip("Click_Negative");
        ToastMessageHandler.TellFailureAboveWares();
        Choose(look.Color.ToString(CultureInfo.InvariantCulture), isTapped: false);
    });

    protected virtual void ApplyColor(ColorInfo color)
    {
        ShowWords(ScriptLocalization.Get(color.Name), ScriptLocalization.Get(color.Description), Rarity.Free);
        CurrentColorHolder.Active = true;
        CurrentColor.Color = color.Color;
        ShowPlainFigure();
        AvatarManager.Instance.SetSpineSkeletonColor(color, mFigure);
    }

    /// <summary>He has yet to choose one.</summary>
    protected virtual void ShowColorless()
    {
        ShowWords(QZ_UI_Screen_Strings.NOTHING_EQUIPPED, "", Rarity.Free);
        CurrentColorHolder.Active = false;
        mFigure.Reset();
        SetCurrentPlayerColorAndSkin();
    }

    protected void SetCurrentPlayerColorAndSkin()
    {
        ShowPlainFigure();
        AvatarManager.Instance.SetSpineSkeletonColor(GetAvatar(), mFigure);
    }

    void ShowPlainFigure()
    {
        var hat = CustomizationUtil.GetPartInfoForItemWithId(GetAvatar()?.Hat ?? CustomizatonInfo.DefaultHatId);
        CustomizationUtil.UpdateDummyAvatar(mFigure, hat, kIdle, true);
    }

    void ShowEmotes(PartInfo part, bool plays)
    {
        SetCurrentPlayerColorAndSkin();
        if (plays && Game.PlayerEmoteManager?.GetEmoteStoreDetail(part.Id) is { } emote)
            m_shopeEmote.ShowEmote(new(emote, PlayerRole.PUMBLE, true), kEmoteTime, Game.GetCurrAvatarColor()?.Color ?? Color.White);
    }

    static List<GridItem> PopulateColors() => [.. Game.GameObjectData.Colors.Select(AsItem)];

    static List<GridItem> GetPartsInfo(string itemType) => [.. CustomizationUtil.GetPartsInfo(itemType, itemType != StoreItemType.Pet)
        .Where(part => !part.IsHidden && part.EventModes.Count == 0).Select(AsItem)];

    static GridItem AsItem(PartInfo part) => new(part.Id, part.IconPath, part.Rarity, part.sort)
    {
        IsOwned = Game.IsItemOwned(part.Id),
        IsEquipped = CustomizationUtil.IsPartEquipped(part),
        Quantity = Game.PlayerPetManager?.GetPlayerPetDetails(part.Id)?.quantity ?? 0,
        Tag = SkinItemTagUpdate(part.GetStoreItem?.ItemTag, Game.IsItemOwned(part.Id),
            HasClips && RentalManager.Instance.CanRent(part.Id), HasClips && IsAdFree(part.Id)),
        Badge = part.GetGameElement?.Tag is { Length: > 0 } badge ? ScriptLocalization.Get(badge) : "",
    };

    static GridItem AsItem(ColorInfo color) => new(IdOf(color), "", Rarity.Free, color.Id)
    {
        Paint = color.Color,
        IsOwned = true,
        IsEquipped = GetAvatar()?.Color == color.Id,
        IsUsed = Game.InGame && Game.GameData.Game?.Players.Exists(player => !player.IsMe && player.Avatar?.Color == color.Id) == true,
    };

    static bool HasClips => AdManager.GetInstance().IsAdsEnabled;

    /// <summary>Between two rounds nothing is lent or earned.</summary>
    protected static bool MayRent => Game.gameState is not (SubState.Lobby or SubState.GameStats);

    /// <summary>Clips earn it for good.</summary>
    static bool IsAdFree(string itemId) => Game.GetAdCurrencyDetails(itemId) != null && GetPlayerTask(itemId, false) != null;

    protected static Api.PlayerTask? GetPlayerTask(string itemId, bool shouldRefresh) =>
        VLSDKManager.Instance.TaskManager.GetTaskForItemId(itemId, Api.TaskType.Rewardable, shouldRefresh);

    static string SkinItemTagUpdate(ItemTagType? tag, bool isItemOwned, bool canRentItem, bool isAdFree)
    {
        if (isItemOwned) return "";
        if (isAdFree && MayRent) return "GET FREE";
        if (canRentItem) return MayRent ? "RENT" : "";
        return tag switch { ItemTagType.New => "NEW", ItemTagType.Sale => "SALE", _ => "" };
    }

    static string IdOf(ColorInfo color) => color.Id.ToString(CultureInfo.InvariantCulture);

    void OnProfileStatsUpdated(ProfileStats stats) => UpdateAvailableParts();
    void OnPlayerTaskRefreshed(string itemId) => UpdateAvailableParts();

    void OnUnlockAdTimerExpired(string itemId)
    {
        if (SelectedPart?.Id == itemId) SetPurchaseButtonUIForPart(SelectedPart);
    }

    void OnRentalExpired(string rentalId, string itemId)
    {
        UpdateAvailableParts();
        if (SelectedPart?.Id == itemId) OnChosenExpired(itemId);
    }

    /// <summary>It can be rented again.</summary>
    protected virtual void OnChosenExpired(string itemId) => Choose(itemId, isTapped: false);
}
