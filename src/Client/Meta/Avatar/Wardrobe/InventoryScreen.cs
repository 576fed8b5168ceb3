using System.Collections;
using QZ_MiniTasks;
using Tarsel.Core;

namespace Client;

/// <summary>All that the player can own, in a rucksack.</summary>
public sealed class InventoryScreen : WardrobeScreen
{
    const string kPlace = "Customize_Store";

    [Field] TabGroup m_tabGroup = null!;

    /// <summary>In the order of the strip.</summary>
    [Field] List<CustomizationTab> mTabs = [];
    [Field] Label m_hdrText = null!;
    [Field] Node m_filterCG = null!;

    /// <summary>The ways to sort pets, and everything else.</summary>
    [Field] List<string> PetFilterList = [];
    [Field] List<string> SkinFilterList = [];
    [Field] RentalView rentalView = null!;
    [Field] PetUIController mPet = null!;

    /// <summary>Its name, its powers and its price in pods.</summary>
    [Field] Node mPetTools = null!;
    [Field] PetRewardScript mPetGift = null!;

    /// <summary>One for each mode in which pets help.</summary>
    [Field] List<Node> m_petGameModeObjectList = [];
    [Field] PetNameField m_petNameField = null!;
    [Field] Button m_petInfoButton = null!;
    [Field] Button m_sellButton = null!;

    [Field] Skeleton mStowaway = null!;

    protected override string Way => GameActionManager.FilterSearchAction.GetCurrentFilter?.Invoke() ?? FilterSearchScript.Rarity;
    protected override CustomizationTab FirstTab => CustomizationTab.Pet;

    static PetData? PetOf(PartInfo? part) => Game.PlayerPetManager?.GetPet(part?.Id);

    public override void OnSetup()
    {
        base.OnSetup();
        m_petInfoButton.Tapped += OnPetInfoButtonClicked;
        m_sellButton.Tapped += OnSellButtonClicked;
        m_tabGroup.Init((index, _) => OnTabChanged(mTabs[index]));
    }

    void OnPetInfoButtonClicked() => PetInfoPopUpScript.Open(PetOf(SelectedPart)!);
    void OnSellButtonClicked() => PetSellPopUpScript.Open(PetOf(SelectedPart)!);

    public override void OnPush(Data data)
    {
        base.OnPush(data);
        if (!m_tutorial.Active) PetNewFeaturePopupScript.ShowOnce();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        GameActionManager.FilterSearchAction.OnFilterChange += UpdateAvailableParts;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        GameActionManager.FilterSearchAction.OnFilterChange -= UpdateAvailableParts;
    }

    /// <summary>The tabs join their strip in their first frame.</summary>
    protected override IEnumerator OpenTab(CustomizationTab tab)
    {
        while (m_tabGroup.GetTabCount() < mTabs.Count) yield return null;
        yield return null;
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab(Math.Max(0, mTabs.IndexOf(tab)));
    }

    static string GetTabName(CustomizationTab tab) => ScriptLocalization.Get(tab switch
    {
        CustomizationTab.Skin => "SKINS",
        CustomizationTab.Hat => "HATS",
        CustomizationTab.Emotes => "EMOTES",
        CustomizationTab.Color => "COLORS",
        _ => "PETS",
    });

    void OnTabChanged(CustomizationTab tab)
    {
        if (tab == mCurrTab) return;
        if (mCurrTab != CustomizationTab.None) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        ChangeMenuTab(tab);
    }

    protected override void ChangeMenuTab(CustomizationTab tab)
    {
        m_hdrText.Text = GetTabName(tab);
        CurrentColorHolder.Active = tab == CustomizationTab.Color;
        m_purchaseButton.Node.Active = tab != CustomizationTab.Color;
        m_filterCG.Active = tab != CustomizationTab.Color;
        GameActionManager.FilterSearchAction.SetCurrentFilter?.Invoke(tab == CustomizationTab.Pet ? PetFilterList : SkinFilterList);
        bool isPet = tab == CustomizationTab.Pet;
        (mPet.Node.Active, mFigure.Node.Active) = (isPet, !isPet);
        mPetTools.Active = mPetGift.Node.Active = false;
        mNamePlate.Node.Active = !isPet;
        mStowaway.Play(0, "wave_hand", true);
        base.ChangeMenuTab(tab);
    }

    protected override void ShowPart(PartInfo part)
    {
        if (mCurrTab != CustomizationTab.Pet)
        {
            base.ShowPart(part);
            return;
        }
        if (PetOf(part) is not { } pet) return;
        bool isOwned = Game.PlayerPetManager!.IsPetOwned(pet.Id);
        mPet.Show(pet, isOwned);
        m_petNameField.Show(pet);
        mPetTools.Active = true;
        m_sellButton.Node.Active = isOwned;
        SetPetGiftAndModeInfo(pet);
    }

    void SetPetGiftAndModeInfo(PetData pet)
    {
        for (int i = 0; i < m_petGameModeObjectList.Count; i++) m_petGameModeObjectList[i].Active = pet.GameModePowerIndex.Contains(i + 1);
        mPetGift.Node.Active = Game.PlayerPetManager!.IsPetEquipped(pet.Id) && PetGift.Task != null;
        if (mPetGift.Node.Active) mPetGift.OpenPopup(null);
    }

    protected override string PriceWords(PartInfo part) => mCurrTab switch
    {
        CustomizationTab.Emotes => "",
        CustomizationTab.Pet => ScriptLocalization.Get("BUY POD"),
        _ => ScriptLocalization.Get("BUY CRATE"),
    };

    /// <summary>Hats and heroes lie in crates; an offer that has the thing comes first.</summary>
    protected override void OnPriceTapped(PartInfo part)
    {
        if (mCurrTab == CustomizationTab.Emotes) Buy(part);
        else if (mCurrTab == CustomizationTab.Pet) PetShopScript.Open();
        else UIManager.Instance.QueuePush(ScreenId.StarShopScreen, CheckForOffer(part.Id)
            ? new() { ["tabName"] = GameSettingsManager.ConfigDetails.GetShopTab("Offer") } : null);
    }

    static bool CheckForOffer(string itemId) =>
        Game.GameOfferManager?.GetOfferToDisplay()?.Exists(offer => offer.Rewards is [var first, ..] && first.ItemId == itemId) == true;

    /// <summary>The pet at his side can also stay at home.</summary>
    bool IsPetWorn => mCurrTab == CustomizationTab.Pet && SelectedPart is { } part && CustomizationUtil.IsPartEquipped(part);

    protected override bool TakeOff()
    {
        if (!IsPetWorn || Game.GameObjectData.CustomizationData.GetPart(CustomizatonInfo.DefaultPetId) is not { } none) return false;
        EquipAndUpdateUI(none);
        return true;
    }

    protected override void SetPurchaseButtonUIForPart(PartInfo? part)
    {
        base.SetPurchaseButtonUIForPart(part);
        if (IsPetWorn && !IsBusy) SetPurchaseButtonUI(ScriptLocalization.Get("UN-EQUIP"), "", "secondary");
        SetRentalUI(part?.Id ?? "", mCurrTab is CustomizationTab.Skin or CustomizationTab.Hat or CustomizationTab.Emotes);
    }

    void SetRentalUI(string itemId, bool allowRent)
    {
        if (!MayRent || itemId == "" || !allowRent)
        {
            rentalView.Reset();
            m_purchaseButton.Node.Active = mCurrTab != CustomizationTab.Color;
        }
        else rentalView.Init(new RentalViewArgs
        {
            itemId = itemId,
            isOwned = Game.IsItemOwned(itemId),
            isEquipped = CustomizationUtil.IsPartEquipped(SelectedPart!),
            playerTask = Game.GetAdCurrencyDetails(itemId) != null ? GetPlayerTask(itemId, true) : null,
            rentalItem = RentalManager.Instance.GetRentalItem(itemId),
            rentalDetail = RentalManager.Instance.GetCurrentRental(itemId),
            onRentalDone = OnRentalDone,
            allowRent = allowRent,
            customizationTab = mCurrTab,
            uiName = "",
            uiLocation = kPlace,
        });
    }

    void OnRentalDone(bool isSuccess, string itemId)
    {
        UpdateAvailableParts();
        if (!isSuccess) QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Failed to rent. Try again later."));
        else if (mCurrTab != CustomizationTab.Emotes && CustomizationUtil.GetPartInfoForItemWithId(itemId) is { } part) EquipAndUpdateUI(part);
    }
}
