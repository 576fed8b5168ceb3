using System.Collections;
using QZ_MiniTasks;
using Tarsel.Core;

namespace Client;

/// <summary>All that the player can own, in a rucksack.</summary>
public sealed class InventoryScreen : WardrobeScreen
{
    /// <summary>What lies in each pocket.</summary>
    static readonly CustomizationTab[] sShelves =
        [CustomizationTab.Pet, CustomizationTab.Skin, CustomizationTab.Hat, CustomizationTab.Emotes, CustomizationTab.Color];

    [Field] TabGroup m_tabGroup = null!;
    [Field] Label m_hdrText = null!;
    [Field] Node m_filterCG = null!;
    [Field] Label m_skinColorDesc = null!;

    /// <summary>The ways to sort pets, and everything else.</summary>
    [Field] List<string> PetFilterList = [];
    [Field] List<string> SkinFilterList = [];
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

    InventroyTab currentTab;

    protected override string Way => GameActionManager.FilterSearchAction.GetCurrentFilter?.Invoke() ?? FilterSearchScript.Rarity;
    protected override CustomizationTab FirstTab => CustomizationTab.Pet;
    protected override string Shop => "Inventory_Shop";

    static PetData? PetOf(PartInfo? part) => Game.PlayerPetManager?.GetPet(part?.Id);

    public override void OnSetup()
    {
        base.OnSetup();
        m_petInfoButton.Tapped += OnPetInfoButtonClicked;
        m_sellButton.Tapped += OnSellButtonClicked;
        m_tabGroup.Init((index, _) => OnTabChanged((InventroyTab)index));
    }

    void OnPetInfoButtonClicked() => PetInfoPopUpScript.Open(PetOf(SelectedPart)!);
    void OnSellButtonClicked() => PetSellPopUpScript.Open(PetOf(SelectedPart)!);

    public override void OnPush(Data data)
    {
        base.OnPush(data);
        EnablePlayerPetSound(false);
        Left += () => EnablePlayerPetSound(true);
        if (!m_tutorial.Active) PetNewFeaturePopupScript.ShowOnce();
    }

    /// <summary>The pet that waits in the lobby keeps quiet while its owner looks at others.</summary>
    static void EnablePlayerPetSound(bool on)
    {
        if (Game.GetMyClassicFigure()?.petController is not { } pet) return;
        if (on) pet.Settle();
        else pet.StopAllAudioClip();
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

    /// <summary>It has left the figure; what the player wears instead is shown.</summary>
    protected override void OnChosenExpired(string itemId) => ChangeMenuTab(mCurrTab);

    /// <summary>The tabs join their strip in their first frame.</summary>
    protected override IEnumerator OpenTab(CustomizationTab tab)
    {
        while (m_tabGroup.GetTabCount() < sShelves.Length) yield return null;
        yield return null;
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab(Math.Max(0, Array.IndexOf(sShelves, tab)));
    }

    static string GetTabName(InventroyTab tab) => ScriptLocalization.Get(tab switch
    {
        InventroyTab.eSkin => "SKINS",
        InventroyTab.eHat => "HATS",
        InventroyTab.eEmote => "EMOTES",
        InventroyTab.eColor => "COLORS",
        _ => "PETS",
    });

    void OnTabChanged(InventroyTab tab)
    {
        if (sShelves[(int)tab] == mCurrTab) return;
        if (mCurrTab != CustomizationTab.None) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        SetShopItemOfType(tab);
    }

    void SetShopItemOfType(InventroyTab tab)
    {
        currentTab = tab;
        m_hdrText.Text = GetTabName(tab);
        bool isPet = tab == InventroyTab.ePet, isColor = tab == InventroyTab.eColor;
        CurrentColorHolder.Active = isColor;
        m_filterCG.Active = !isColor;
        GameActionManager.FilterSearchAction.SetCurrentFilter?.Invoke(isPet ? PetFilterList : SkinFilterList);
        (mPet.Node.Active, mFigure.Node.Active) = (isPet, !isPet);
        mPetTools.Active = mPetGift.Node.Active = false;
        mNamePlate.Node.Active = !isPet;
        mStowaway.Play(0, "wave_hand", true);
        ChangeMenuTab(sShelves[(int)tab]);
    }

    protected override void ShowPart(PartInfo part)
    {
        if (currentTab != InventroyTab.ePet)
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

    protected override void ApplyColor(ColorInfo color)
    {
        base.ApplyColor(color);
        m_skinColorDesc.Text = ScriptLocalization.Get(color.Description);
    }

    void SetPetGiftAndModeInfo(PetData pet)
    {
        for (int i = 0; i < m_petGameModeObjectList.Count; i++) m_petGameModeObjectList[i].Active = pet.GameModePowerIndex.Contains(i + 1);
        mPetGift.Node.Active = HasGift(pet);
        if (mPetGift.Node.Active) mPetGift.OpenPopup(null);
    }

    /// <summary>Only the pet at the player's side saves up for him.</summary>
    static bool HasGift(PetData pet) => Game.PlayerPetManager!.IsPetEquipped(pet.Id) && PetGift.Task != null;

    protected override string PriceWords(PartInfo part) =>
        IsSoldHere(part) ? base.PriceWords(part) : ScriptLocalization.Get(currentTab == InventroyTab.ePet ? "BUY POD" : "BUY CRATE");

    /// <summary>Emotes, and the hats that nobody finds in a crate.</summary>
    bool IsSoldHere(PartInfo part) => currentTab == InventroyTab.eEmote
        || currentTab == InventroyTab.eHat && !MatchRules.Of<CrateRow>().ExtraItems.Contains(part.Id) && !CheckForOffer(part.Id);

    /// <summary>Most hats and all heroes lie in crates; an offer that has the thing comes first.</summary>
    protected override void OnPriceTapped(PartInfo part)
    {
        if (IsSoldHere(part)) Buy(part);
        else if (currentTab == InventroyTab.ePet) PetShopScript.Open(itemId: PetShopScript.GetPodOf(PetOf(part)!));
        else OfferShopScreen.Open(CheckForOffer(part.Id) ? ShopStreet.kOffer : ShopStreet.kCrate);
    }

    static bool CheckForOffer(string itemId) =>
        Game.GameOfferManager?.GetOfferToDisplay()?.Exists(offer => offer.Rewards is [var first, ..] && first.ItemId == itemId) == true;

    /// <summary>The pet at his side can also stay at home.</summary>
    bool IsPetWorn => currentTab == InventroyTab.ePet && SelectedPart is { } part && CustomizationUtil.IsPartEquipped(part);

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
        if (currentTab == InventroyTab.ePet && part != null && PetOf(part) is { } pet)
        {
            if (!Game.PlayerPetManager!.IsPetOwned(pet.Id) && !PetShopScript.HasOpenPod(pet)) SetPurchaseButtonUI(PriceWords(part), "", "secondary");
            // the last of its kind may have been sold, or the first one hatched
            if (Game.PlayerPetManager!.IsPetOwned(pet.Id) != m_sellButton.Node.Active) ShowPart(part);
            else if (HasGift(pet) != mPetGift.Node.Active) SetPetGiftAndModeInfo(pet);
        }
    }
}
