using System.Collections;
using Protocol.Rooms.Classic;
using QZ.Core;
using Tarsel.Analytics;
using Tarsel.Core;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>A compact wardrobe with colours, hats and skins. It can be part of another screen, which calls <see cref="Show"/>.</summary>
/// <remarks>The game doesn't open it at present: players dress in <see cref="PlayerCustomizationUI"/>.</remarks>
public sealed class CustomizeScreenView : Component
{
    const string kIdle = "idle_store", kShop = "Shop_Store";

    const int kTabCount = 3;

    [Field] PurchaseButtonView m_purchaseButton = null!;
    [Field] Label m_itemName = null!;
    [Field] Label m_itemDescription = null!;
    [Field] Skeleton m_playerSkeletonGraphic = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] CustomizeScrollView m_customizeScrollView = null!;

    Data? selectedPart;
    int selectedDataIndex = -1;
    bool isInGame, mIsShown;

    static GameManager Game => GameManager.GetInstance();
    static Avatar? GetAvatar() => Game.GetMyProfile().Avatar;

    public void Show(bool isInGame)
    {
        this.isInGame = isInGame;
        selectedPart = null;
        mIsShown = true;
        m_purchaseButton.Init(text: "", OnPurchaseButtonClicked);
        PurchaseManager.Instance.RequestIAPProductData();
        QZ_GameEventHandler.Instance().TriggerOnCustomizeStoreOpenedEvent(isOpen: true);
        Node.Active = true;
        m_tabGroup.Init((index, _) => OnTabChanged(index));
        Run(OpenFirstTab());
    }

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;
    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    /// <summary>Shows the wardrobe if no other screen has done so.</summary>
    protected override void OnFirstFrame()
    {
        if (!mIsShown) Show(Game.InGame);
    }

    /// <summary>Opens the first tab once all tabs have registered, which they do in their first frame.</summary>
    IEnumerator OpenFirstTab()
    {
        while (m_tabGroup.GetTabCount() < kTabCount) yield return null;
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab();
    }

    static CustomizationTab GetCustomizationTab(int tabIndex) =>
        tabIndex switch { 1 => CustomizationTab.Hat, 2 => CustomizationTab.Skin, _ => CustomizationTab.Color };

    /// <summary>Lists the entries of a tab, and selects the hat or skin that the player wears. A colour isn't selected, since that would equip it.</summary>
    void OnTabChanged(int tabIndex)
    {
        var tab = GetCustomizationTab(tabIndex);
        SetupScrollView(tab);
        int wornIndex = selectedDataIndex;
        bool selectsWorn = wornIndex >= 0 && tab != CustomizationTab.Color;
        if (selectsWorn) OnPartButtonTapped(GetData(tab)[wornIndex], wornIndex);
        else ShowNothingChosen();
    }

    /// <summary>Lists the entries of a tab, and sets <see cref="selectedDataIndex"/> to the one that the player wears, or to -1.</summary>
    void SetupScrollView(CustomizationTab tab)
    {
        selectedDataIndex = GetSelectedPartIndex(GetData(tab));
        PopulateScrollView(tab);
    }

    void PopulateScrollView(CustomizationTab tab) => m_customizeScrollView.Init(isInGame, GetData(tab), selectedDataIndex, OnPartButtonTapped);

    /// <summary>Index of the item that the player wears, or -1.</summary>
    static int GetSelectedPartIndex(Data[] data) => Array.FindIndex(data, IsWorn);

    static Data[] GetData(CustomizationTab tab) => tab switch
    {
        CustomizationTab.Hat => [.. Game.GameObjectData.CustomizationData.Hats.Where(IsListed)],
        CustomizationTab.Skin => [.. Game.GameObjectData.CustomizationData.Skins.Where(IsListed)],
        _ => [.. Game.GameObjectData.Colors],
    };

    static bool IsListed(PartInfo part) => Game.IsItemUnlocked(part.Id) && (part.GetGameElement == null || part.IsSupportedByClient);

    static bool IsWorn(Data entry) => entry switch
    {
        ColorInfo color => GetAvatar()?.Color == color.Id,
        // The avatar's HeroId is the skin that the player wears.
        PartInfo part => GetAvatar() is { } look && (look.Hat == part.Id || look.HeroId == part.Id),
        _ => false,
    };

    void OnPartButtonTapped(Data entry, int index)
    {
        selectedPart = entry;
        selectedDataIndex = index;
        if (entry is PartInfo part)
        {
            ShowPurchaseButton(true);
            SetPurchaseButtonPrice(part);
        }
        else if (entry is ColorInfo color)
        {
            ShowPurchaseButton(false);
            Game.UpdatePlayerColor(color, _ => OnEquipped(color));
        }
        SetPurchaseSection(entry);
        UpdateRig();
    }

    void ShowNothingChosen()
    {
        selectedPart = null;
        ShowPurchaseButton(false);
        SetPurchaseSection(null);
        // On the colour tab, this describes the colour that the player wears.
        ApplyColorToMyAvatar();
        UpdateRig();
    }

    CustomizationTab GetSelectedTab() => GetCustomizationTab(m_tabGroup.GetSelectedTabIndex());

    /// <summary>Shows name and description of the player's colour if the colour tab is open.</summary>
    void ApplyColorToMyAvatar()
    {
        if (GetSelectedTab() == CustomizationTab.Color) SetPurchaseSection(Game.GameObjectData.Colors.Find(color => color.Id == GetAvatar()?.Color));
    }

    void ShowPurchaseButton(bool value) => m_purchaseButton.Node.Active = value;
    void EnablePurchaseButton(bool value) => m_purchaseButton.SetIsInteractable(value);

    void SetPurchaseSection(Data? entry)
    {
        var (name, description) = entry switch
        {
            PartInfo part => (part.ActualDisplayName, part.desc),
            ColorInfo color => (color.Name, color.Description),
            _ => ("", ""),
        };
        m_itemName.Text = ScriptLocalization.Get(name);
        m_itemDescription.Text = ScriptLocalization.Get(description);
    }

    static bool IsFree(PartInfo part) => part.GetGameElement is not { CurrentPrice: > 0 };

    void SetPurchaseButtonPrice(PartInfo part)
    {
        var item = part.GetGameElement;
        if (CustomizationUtil.IsPartEquipped(part)) SetPurchaseButtonUI(EQUIPPED);
        else if (Game.IsItemOwned(part.Id) || IsFree(part)) SetPurchaseButtonUI(EQUIP_THIS);
        else if (item!.IsInAppPurchase) SetPurchaseButtonUI(BUY_AT + item.CurrentPriceStr);
        else SetPurchaseButtonUI(item.CurrentPriceStr, item.DefaultCurrencyType);
        EnablePurchaseButton(true);
    }

    void SetPurchaseButtonUI(string text, string currency = "") =>
        m_purchaseButton.SetButtonWithIcon(text, currency == "" ? null : IconManager.Instance.GetIconSprite(currency));

    void OnPurchaseButtonClicked()
    {
        if (selectedPart is PartInfo part) SelectPart(part);
    }

    /// <summary>Equips an item that is free or that the player owns. Otherwise buys it first.</summary>
    void SelectPart(PartInfo part)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (Game.IsItemOwned(part.Id) || IsFree(part))
        {
            Equip(part);
            return;
        }
        UIManager.Instance.PushLoadingScreen(isScene: false);
        SetPurchaseButtonUI(PROCESSING);
        EnablePurchaseButton(false);
        m_purchaseButton.CheckAndPurchasePart(part.GetGameElement!, part.ActualDisplayName, OnResponse, kShop);

        void OnResponse(PurchaseStatus status, VLPurchaseFailureReason reason, string currency) => OnPurchased(part, status, reason, currency);
    }

    void OnPurchased(PartInfo part, PurchaseStatus status, VLPurchaseFailureReason reason, string currency)
    {
        var item = part.GetGameElement!;
        UIManager.Instance.PopLoadingScreen();
        if (status == PurchaseStatus.Success)
        {
            SendAnalyticsDataFor("buy", part);
            const bool isSpent = true;
            QZ_GameEventHandler.Instance().OnPlayerStoreItemsUpdated?.Invoke(isSpent, currency, (int)item.GetCurrentPrice(currency));
            Equip(part);
        }
        else PurchaseUIController.Explain(PurchaseResponse.Failed(reason, item.Id), item.DefaultCurrencyType);
        if (this.IsAlive() && selectedPart == part) SetPurchaseButtonPrice(part);
    }

    void Equip(PartInfo part)
    {
        EnablePurchaseButton(false);
        Game.EquipAvatar(part, _ => OnEquipped(part));
    }

    void OnEquipped(Data entry)
    {
        if (IsWorn(entry)) SendAnalyticsDataFor("equip", entry);
        else ToastMessageHandler.ShowFailure();
        QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
        if (!this.IsAlive()) return;
        if (selectedPart is PartInfo chosen) SetPurchaseButtonPrice(chosen);
        UpdateRig();
    }

    /// <summary>Updates list and figure. An item that is only tried on stays on the figure.</summary>
    void UpdateRig()
    {
        m_customizeScrollView.Refresh(isInGame, selectedDataIndex);
        if (selectedPart is PartInfo tried)
        {
            CustomizationUtil.UpdateDummyAvatar(m_playerSkeletonGraphic, tried, kIdle, loop: true);
            AvatarManager.Instance.SetSpineSkeletonColor(GetAvatar(), m_playerSkeletonGraphic);
        }
        else if (GetAvatar() is { } look)
        {
            // Shows the player's colour on the plain figure, with the hat but without the skin.
            CustomizationUtil.UpdateDummyAvatar(m_playerSkeletonGraphic, CustomizationUtil.GetPartInfoForItemWithId(look.Hat), kIdle, loop: true);
            AvatarManager.Instance.SetSpineSkeletonColor(look, m_playerSkeletonGraphic);
        }
    }

    void ListenToEvents(string name, CoreEvent? coreEvent)
    {
        if (coreEvent is not ProfileUpdatedEvent) return;
        UpdateRig();
        ApplyColorToMyAvatar();
    }

    static void SendAnalyticsDataFor(string what, Data entry)
    {
        var (tab, name) = entry switch
        {
            PartInfo { GetGameElement.Type: StoreItemType.Hat } hat => (CustomizationTab.Hat, hat.ActualDisplayName),
            PartInfo part => (CustomizationTab.Skin, part.ActualDisplayName),
            ColorInfo color => (CustomizationTab.Color, color.Name),
            _ => (CustomizationTab.None, ""),
        };
        CustomizationUtil.SendAnalyticsDataFor(what, tab, name);
    }
}
