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

/// <summary>Base class for wardrobe and inventory: a grid of items, a figure that wears the selected one, and a button to get or equip it.</summary>
public abstract class WardrobeScreen : PopUp
{
    protected const string kIdle = "idle_store";
    const string kVictoryClip = "shock_victory", kTutorialPoint = "inventory", kUiLocation = "Customize_Store";
    const float kEmoteTime = 2, kSquashScale = 0.9f, kSquashTime = 0.25f, kVictoryTime = 1.2f;

    [Field] protected Button m_backButton = null!;
    [Field] protected InventoryScrollView m_PetDexShopView = null!;
    [Field] protected Skeleton mFigure = null!;
    [Field] protected ShopEmoteController m_shopeEmote = null!;
    [Field] protected Label ItemName = null!;
    [Field] protected Panel mNamePlate = null!;
    [Field] protected Button m_purchaseButton = null!;
    [Field] RentalView rentalView = null!;

    /// <summary>A note that hats are worn in the Playground. Shown on the tab of the hats.</summary>
    [Field] Node mWornIn = null!;

    /// <summary>Shows the selected colour on the tab of the colours.</summary>
    [Field] protected Node CurrentColorHolder = null!;
    [Field] protected Image CurrentColor = null!;

    /// <summary>Explains the screen to players whom the tutorial of the decorated lobby has led here.</summary>
    [Field] protected Node m_tutorial = null!;
    [Field] Button m_tutorialBtn = null!;

    List<VLCalendarRewardStatus> mCalenderRewards = [];
    protected VLDeeplinkData? deeplinkData;
    Action? backBtnTap;
    Routine? mCelebration;
    bool mIsBusy;

    protected static GameManager Game => GameManager.GetInstance();

    /// <summary>True while the player buys, claims or equips an item on this screen.</summary>
    protected bool IsBusy => mIsBusy;
    protected CustomizationTab mCurrTab { get; private set; }
    protected PartInfo? SelectedPart { get; private set; }

    /// <summary>How the list is sorted, as defined by <see cref="FilterSearchScript"/>.</summary>
    protected abstract string SortOrder { get; }

    /// <summary>The tab that opens first, unless a link names another one.</summary>
    protected abstract CustomizationTab FirstTab { get; }

    /// <summary>Name of the screen in the analytics of purchases.</summary>
    protected virtual string Shop => "Shop_Store";

    protected static Avatar? GetAvatar() => Game.GetMyProfile().Avatar;

    /// <param name="screen">The wardrobe or the inventory.</param>
    /// <param name="link">Names the tab and the item to select.</param>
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
        backBtnTap = data.TryGet("bck", out Action? back) ? back : null;
        InitializeUI(data.TryGet("dplk", out VLDeeplinkData? link) ? link : null);
        m_tutorial.Active = false;
        bool isTutorialDone = GameManager.GetCustonLobbyOnboarding();
        if (!isTutorialDone && Game.currentSelectableLobbyItem == kTutorialPoint) ShowTutorial();
    }

    void InitializeUI(VLDeeplinkData? deeplinkData)
    {
        this.deeplinkData = deeplinkData;
        mCurrTab = CustomizationTab.None;
        QZPopUpManager.Instance?.HideEmoteWheel();
        FetchCalenderRewardsData();
        PurchaseManager.Instance.RequestIAPProductData();
        QZ_GameEventHandler.Instance().TriggerOnCustomizeStoreOpenedEvent(isOpen: true);
        var tab = deeplinkData?.Category switch
        {
            StoreItemType.Skin => CustomizationTab.Skin,
            StoreItemType.Hat => CustomizationTab.Hat,
            StoreItemType.Emote => CustomizationTab.Emotes,
            StoreItemType.Pet => CustomizationTab.Pet,
            "color" => CustomizationTab.Color,
            _ => FirstTab,
        };
        Run(OpenTab(tab));
    }

    void FetchCalenderRewardsData() => CalendarManager.Instance.GetCalendarRewards(CalendarType.Daily, (_, days) =>
    {
        mCalenderRewards = days;
        if (this.IsAlive()) SetPurchaseButtonUIForPart(SelectedPart);
    });

    void ShowTutorial()
    {
        // Hides the marker that led the player here. Despite the event's name, true would show it.
        GameActionManager.LobbyOnBoardingAction.HideInteractablePoint?.Invoke(kTutorialPoint, false);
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
        QZ_GameEventHandler.Instance().TriggerOnCustomizeStoreOpenedEvent(isOpen: false);
    }

    void OnTutorialBtnClick() => CloseUI();

    /// <summary>Closes the screen and returns to where the player came from. If the tutorial of the decorated lobby led here, it continues.</summary>
    protected void CloseUI()
    {
        if (m_tutorial.Active) GameActionManager.LobbyOnBoardingAction.ResumeOnboarding?.Invoke();
        m_tutorial.Active = false;
        UIManager.Instance.CloseScreenById(id.name);
        var back = backBtnTap;
        backBtnTap = null;
        if (back == null) WayBack.ToMenu();
        // Makes the screens behind this one update the player's figure.
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        back?.Invoke();
    }

    /// <summary>Opens a tab. If the screen doesn't have that tab, opens a default one.</summary>
    protected abstract IEnumerator OpenTab(CustomizationTab tab);

    protected virtual void ChangeMenuTab(CustomizationTab tab)
    {
        mCurrTab = tab;
        mWornIn.Active = tab == CustomizationTab.Hat;
        m_shopeEmote.HideEmote();
        var items = GetItems(tab);
        OnItemsListed(items);
        string chosen = FindFirstChoice(items);
        // The link counts only for the first tab.
        deeplinkData = null;
        m_PetDexShopView.LoadScrollView(items, SortOrder, chosen, isNew: true, OnPartButtonTapped);
        if (chosen != "") m_PetDexShopView.ScrollToPartInfo(chosen);
        // What was selected on another tab must not be sold or rented here.
        SelectedPart = null;
        SetPurchaseButtonUIForPart(null);
        Choose(chosen, isTapped: false);
    }

    /// <summary>Returns the id of the item to select when a tab opens; empty for none.</summary>
    string FindFirstChoice(List<GridItem> items)
    {
        if (deeplinkData is { Item: { Length: > 0 } wanted } && items.Exists(item => item.Id == wanted)) return wanted;
        if (items.Find(item => item.IsEquipped) is { } equipped) return equipped.Id;
        if (mCurrTab == CustomizationTab.Color) return ""; // The player has no colour yet.
        return (items.Find(item => item.IsOwned) ?? items.FirstOrDefault())?.Id ?? "";
    }

    /// <summary>Updates the list and the button after a change, without scrolling the list.</summary>
    public void UpdateAvailableParts()
    {
        if (!this.IsAlive() || mCurrTab == CustomizationTab.None) return;
        var items = GetItems(mCurrTab);
        OnItemsListed(items);
        m_PetDexShopView.LoadScrollView(items, SortOrder, m_PetDexShopView.SelectedItemId, isNew: false, OnPartButtonTapped);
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

    /// <summary>Called with the items of the current tab before the list shows them.</summary>
    protected virtual void OnItemsListed(List<GridItem> items) { }

    /// <summary>Selects an item and shows it.</summary>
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
            ShowDescription(ScriptLocalization.Get(part.ActualDisplayName), ScriptLocalization.Get(part.desc), part.Rarity);
            if (mCurrTab == CustomizationTab.Emotes) ShowEmotes(part, isTapped);
            else ShowPart(part);
        }
        SetPurchaseButtonUIForPart(SelectedPart);
    }

    protected virtual void ShowDescription(string name, string description, string rarity)
    {
        ItemName.Text = name;
        mNamePlate.ShowRarity(rarity);
    }

    protected virtual void ShowPart(PartInfo part)
    {
        // Most skins have the id of a hero. The figure then shows that hero in the outfit that the player has chosen for the hero.
        if (Game.HeroManager?.CurrentHeroInventory?.GetCurrentUpgradeLevel(part.Id) is { } hero)
            AvatarManager.Instance.ShowHero(hero, mFigure, kIdle, loop: true).Forget();
        else CustomizationUtil.UpdateDummyAvatar(mFigure, part, kIdle, loop: true);
        AvatarManager.Instance.SetSpineSkeletonColor(GetAvatar(), mFigure);
    }

    /// <summary>Text of the button for an item that is for sale; empty to show the price. Items without a price can be claimed.</summary>
    protected virtual string PriceText(PartInfo part) =>
        part is { RequiresStorePurchase: false, GetGameElement.CurrentPrice: <= 0 } ? QZ_UI_Screen_Strings.CLAIM : "";

    protected virtual void OnPriceTapped(PartInfo part) => Buy(part);

    protected virtual void SetPurchaseButtonUIForPart(PartInfo? part)
    {
        SetRentalUI(part);
        if (part == null)
        {
            SetPurchaseButtonUI(QZ_UI_Screen_Strings.TAP_AN_ITEM, iconName: "", style: "off");
            return;
        }
        var offer = PartOffer.Of(part, mCalenderRewards);
        string text = ButtonText(part, offer), style = ButtonStyle(offer);
        bool isPrice = text == "";
        if (!isPrice) SetPurchaseButtonUI(text, iconName: "", style);
        else if (part.RequiresStorePurchase) SetPurchaseButtonUI(QZ_UI_Screen_Strings.BUY_AT + part.CurrentPriceStr, iconName: "", style);
        else SetPurchaseButtonUI(part.CurrentPriceStr, part.GetGameElement?.DefaultCurrencyType ?? "", style);
        // Enter and Space press a button with a ring, and must never buy anything.
        m_purchaseButton.Ring = !isPrice;
    }

    /// <summary>Text of the button; empty to show the price.</summary>
    string ButtonText(PartInfo part, PartOffer offer)
    {
        if (mIsBusy) return QZ_UI_Screen_Strings.PROCESSING;
        return offer.Kind == PartOfferKind.Price ? PriceText(part) : offer.Text;
    }

    string ButtonStyle(PartOffer offer)
    {
        if (mIsBusy || !offer.HasAction) return "off";
        return offer.Kind == PartOfferKind.Level ? "secondary" : "play";
    }

    /// <summary>Updates the buttons for renting the item, or earning it by watching video ads.</summary>
    void SetRentalUI(PartInfo? part)
    {
        var shown = new RentalViewArgs { itemId = part?.Id ?? "", customizationTab = InventoryTab };
        if (MayRent && part != null && mCurrTab != CustomizationTab.Pet) shown = shown with
        {
            isOwned = Game.IsItemOwned(part.Id),
            isEquipped = CustomizationUtil.IsPartEquipped(part),
            playerTask = Game.GetAdCurrencyDetails(part.Id) != null ? GetPlayerTask(part.Id, shouldRefresh: true) : null,
            rentalItem = RentalManager.Instance.GetRentalItem(part.Id),
            rentalDetail = RentalManager.Instance.GetCurrentRental(part.Id),
            onRentalDone = OnRentalDone,
            allowRent = true,
            uiName = "", // only the location is logged
            uiLocation = kUiLocation,
        };
        rentalView.Init(shown);
    }

    /// <summary>The matching tab of the inventory. Animations count as colours, since neither has a price.</summary>
    InventroyTab InventoryTab => mCurrTab switch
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
        // If the player has selected another item since, the rented one isn't equipped.
        else if (mCurrTab != CustomizationTab.Emotes && SelectedPart is { } part && part.Id == itemId) EquipAndUpdateUI(part);
    }

    /// <param name="iconName">The currency whose icon is shown; empty for none.</param>
    /// <param name="style">Style of the button, which is disabled if this is "off".</param>
    protected void SetPurchaseButtonUI(string text, string iconName, string style)
    {
        m_purchaseButton.ShowPrice(text, iconName != "" ? IconManager.Instance.GetIconSprite(iconName) : null);
        m_purchaseButton.Style = style;
        m_purchaseButton.Interactable = style != "off";
    }

    /// <summary>Takes off the selected item if that is what the button offers. Returns false if the button offers something else.</summary>
    protected virtual bool TakeOff() => false;

    void OnPurchaseButtonClicked()
    {
        if (SelectedPart is not { } part || mIsBusy || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (TakeOff()) return;
        var offer = PartOffer.Of(part, mCalenderRewards);
        QZ_SoundManager.Instance.PlayAudioClip(offer.Kind == PartOfferKind.Owned ? "Click_Equip" : "Click_Default");
        switch (offer.Kind)
        {
            case PartOfferKind.Owned: EquipAndUpdateUI(part); break;
            case PartOfferKind.GiftToday: QZPopUpManager.Instance?.ShowCalenderPopup(); break;
            case PartOfferKind.Level: ProgressRoadScreen.Open(level: offer.Number - 1); break; // The road counts from 0.
            case PartOfferKind.LevelReward when part.GetGameElement is { } reward:
                SetBusy(true);
                LevelManager.Instance.ClaimLevelReward(reward, isSuccess =>
                {
                    if (!isSuccess) ToastMessageHandler.ShowFailureAboveItems();
                    OnItemObtained(part, isSuccess);
                });
                break;
            case PartOfferKind.Price: OnPriceTapped(part); break;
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
                    const bool isSpent = true;
                    QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated?.Invoke(
                        isSpent, response.CurrencyTypeUsed, (int)item.GetCurrentPrice(response.CurrencyTypeUsed));
                }
                OnItemObtained(part, response.IsSuccess);
            },
            // Asked after a failure: the server may have sold the item before the connection broke.
            hasIt = () => PartOffer.OfOwnedItem(part) != null,
            via = new(eventLocation: Shop),
        });
    }

    void OnItemObtained(PartInfo part, bool isSuccess)
    {
        if (!this.IsAlive()) return;
        SetBusy(false);
        if (!isSuccess)
        {
            m_purchaseButton.ShakeAsRefusal();
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip("Coin_Spend");
        // An emote isn't equipped, since the player has to choose which one it replaces. Neither is an item that is no longer selected.
        if (mCurrTab != CustomizationTab.Emotes && SelectedPart?.Id == part.Id) EquipAndUpdateUI(part);
        UpdateAvailableParts();
    }

    /// <summary>Equips an item. For an emote, opens the screen on which the player chooses the emote to replace.</summary>
    protected virtual void EquipAndUpdateUI(PartInfo part)
    {
        if (mCurrTab == CustomizationTab.Emotes)
        {
            EmoteShopReplacementScreen.Open(part, isTakenIn =>
            {
                UpdateAvailableParts();
                if (isTakenIn) return;
                ToastMessageHandler.ShowFailureAboveItems();
                if (this.IsAlive()) m_purchaseButton.ShakeAsRefusal();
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
            m_purchaseButton.ShakeAsRefusal();
            ToastMessageHandler.ShowFailureAboveItems();
            return;
        }
        CustomizationUtil.SendAnalyticsDataFor("equip", mCurrTab, part.ActualDisplayName);
        QZ_SoundManager.Instance.PlayAudioClip("Outfit_On");
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        if (mCurrTab == CustomizationTab.Pet) GameActionManager.PetShopUIAction.OnPetChange?.Invoke();
        if (SelectedPart?.Id != part.Id || mCurrTab == CustomizationTab.Pet) return;
        Stop(mCelebration);
        mCelebration = Run(Celebrate());
    }

    IEnumerator Celebrate()
    {
        mFigure.Play(track: 0, kVictoryClip, loop: false);
        yield return Wait.AppSeconds(kVictoryTime);
        SetPlayerIdlePose();
    }

    protected void SetPlayerIdlePose() => mFigure.Play(track: 0, kIdle, loop: true);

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
        mFigure.Node.Scale = new(1, kSquashScale);
        mFigure.Node.ScaleTo(1, 1, kSquashTime).With(Ease.OutBack);
    }

    /// <summary>Equips a colour. If the server refuses, the old one is shown again.</summary>
    void SelectColor(ColorInfo color) => Game.UpdatePlayerColor(color, look =>
    {
        bool isWorn = look.Color == color.Id;
        if (isWorn) CustomizationUtil.SendAnalyticsDataFor("equip", CustomizationTab.Color, color.Name);
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        if (!this.IsAlive()) return;
        UpdateAvailableParts();
        if (isWorn || mCurrTab != CustomizationTab.Color) return;
        QZ_SoundManager.Instance.PlayAudioClip("Click_Negative");
        ToastMessageHandler.ShowFailureAboveItems();
        Choose(look.Color.ToString(CultureInfo.InvariantCulture), isTapped: false);
    });

    protected virtual void ApplyColor(ColorInfo color)
    {
        ShowDescription(ScriptLocalization.Get(color.Name), ScriptLocalization.Get(color.Description), Rarity.Free);
        CurrentColorHolder.Active = true;
        CurrentColor.Color = color.Color;
        ShowPlainFigure();
        AvatarManager.Instance.SetSpineSkeletonColor(color, mFigure);
    }

    /// <summary>Shows a player who hasn't chosen a colour yet.</summary>
    protected virtual void ShowColorless()
    {
        ShowDescription(QZ_UI_Screen_Strings.NOTHING_EQUIPPED, description: "", Rarity.Free);
        CurrentColorHolder.Active = false;
        mFigure.Reset();
        SetCurrentPlayerColorAndSkin();
    }

    protected void SetCurrentPlayerColorAndSkin()
    {
        ShowPlainFigure();
        AvatarManager.Instance.SetSpineSkeletonColor(GetAvatar(), mFigure);
    }

    /// <summary>Shows the figure without a skin, but with the player's hat.</summary>
    void ShowPlainFigure()
    {
        var hat = CustomizationUtil.GetPartInfoForItemWithId(GetAvatar()?.Hat ?? CustomizatonInfo.DefaultHatId);
        CustomizationUtil.UpdateDummyAvatar(mFigure, hat, kIdle, loop: true);
    }

    void ShowEmotes(PartInfo part, bool plays)
    {
        SetCurrentPlayerColorAndSkin();
        if (plays && Game.PlayerEmoteManager?.GetEmoteStoreDetail(part.Id) is { } emote)
            m_shopeEmote.ShowEmote(new(emote, PlayerRole.PUMBLE, IsAlive: true), kEmoteTime, Game.GetCurrAvatarColor()?.Color ?? Color.White);
    }

    static List<GridItem> PopulateColors() => [.. Game.GameObjectData.Colors.Select(AsItem)];

    static List<GridItem> GetPartsInfo(string itemType) => [.. CustomizationUtil.GetPartsInfo(itemType, includeDefault: itemType != StoreItemType.Pet)
        .Where(part => !part.IsHidden && part.EventModes.Count == 0).Select(AsItem)];

    static GridItem AsItem(PartInfo part)
    {
        bool isOwned = Game.IsItemOwned(part.Id);
        bool canRent = HasAds && RentalManager.Instance.CanRent(part.Id);
        bool isFreeForAds = HasAds && IsFreeForAds(part.Id);
        return new(part.Id, part.IconPath, part.Rarity, part.sort)
        {
            IsOwned = isOwned,
            IsEquipped = CustomizationUtil.IsPartEquipped(part),
            Quantity = Game.PlayerPetManager?.GetPlayerPetDetails(part.Id)?.quantity ?? 0,
            Tag = SkinItemTagUpdate(part.GetStoreItem?.ItemTag, isOwned, canRent, isFreeForAds),
            Badge = part.GetGameElement?.Tag is { Length: > 0 } badge ? ScriptLocalization.Get(badge) : "",
        };
    }

    static GridItem AsItem(ColorInfo color) => new(IdOf(color), Icon: "", Rarity.Free, Sort: color.Id)
    {
        Paint = color.Color,
        IsOwned = true,
        IsEquipped = GetAvatar()?.Color == color.Id,
        IsUsed = Game.InGame && Game.GameData.Game?.Players.Exists(player => !player.IsMe && player.Avatar?.Color == color.Id) == true,
    };

    static bool HasAds => AdManager.GetInstance().IsAdsEnabled;

    /// <summary>False in a lobby and at the results of a match, where items can't be rented or earned by ads.</summary>
    protected static bool MayRent => Game.gameState is not (SubState.Lobby or SubState.GameStats);

    /// <summary>Whether the player can earn the item by watching video ads.</summary>
    static bool IsFreeForAds(string itemId) => Game.GetAdCurrencyDetails(itemId) != null && GetPlayerTask(itemId, shouldRefresh: false) != null;

    protected static Api.PlayerTask? GetPlayerTask(string itemId, bool shouldRefresh) =>
        VLSDKManager.Instance.TaskManager.GetTaskForItemId(itemId, Api.TaskType.Rewardable, shouldRefresh);

    /// <summary>Text of the tag on an item in the grid; empty for no tag.</summary>
    static string SkinItemTagUpdate(ItemTagType? tag, bool isItemOwned, bool canRentItem, bool isFreeForAds)
    {
        if (isItemOwned) return "";
        if (isFreeForAds && MayRent) return "GET FREE";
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

    /// <summary>Called when the rental of the selected item has ended. Shows the item again, which can now be rented anew.</summary>
    protected virtual void OnChosenExpired(string itemId) => Choose(itemId, isTapped: false);
}
