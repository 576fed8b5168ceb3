using System.Collections;
using QZ_MiniTasks;
using Tarsel.Core;

namespace Client;

/// <summary>The inventory, with the pets, skins, hats, emotes and colours that the player has or can get.</summary>
public sealed class InventoryScreen : WardrobeScreen
{
    /// <summary>The matching tab of the wardrobe for each <see cref="InventroyTab"/>.</summary>
    static readonly CustomizationTab[] sWardrobeTabs =
        [CustomizationTab.Pet, CustomizationTab.Skin, CustomizationTab.Hat, CustomizationTab.Emotes, CustomizationTab.Color];

    [Field] TabGroup m_tabGroup = null!;
    [Field] Label m_hdrText = null!;
    [Field] Node m_filterCG = null!;
    [Field] Label m_skinColorDesc = null!;

    /// <summary>The ways in which pets can be sorted. <see cref="SkinFilterList"/> has those for other items.</summary>
    [Field] List<string> PetFilterList = [];
    [Field] List<string> SkinFilterList = [];
    [Field] PetUIController mPet = null!;

    /// <summary>Name, info button, sell button and modes of the selected pet.</summary>
    [Field] Node mPetTools = null!;
    [Field] PetRewardScript mPetGift = null!;

    /// <summary>An icon for each mode in which pets can use powers, in the order of <see cref="GameMode"/>.</summary>
    [Field] List<Node> m_petGameModeObjectList = [];
    [Field] PetNameField m_petNameField = null!;
    [Field] Button m_petInfoButton = null!;
    [Field] Button m_sellButton = null!;

    /// <summary>A figure in a pocket of the rucksack, which waves at the player.</summary>
    [Field] Skeleton mStowaway = null!;

    InventroyTab currentTab;

    protected override string SortOrder => GameActionManager.FilterSearchAction.GetCurrentFilter?.Invoke() ?? FilterSearchScript.Rarity;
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
        Closed += () => EnablePlayerPetSound(true);
        if (!m_tutorial.Active) PetNewFeaturePopupScript.ShowOnce();
    }

    /// <summary>Stops the sound that the player's pet is making in the lobby, or makes the pet stand idle. Doesn't mute later sounds.</summary>
    /// <param name="on">False to stop the current sound, true to make the pet stand idle.</param>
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

    /// <summary>Called when the rental of the selected item has ended. Opens the tab again, which selects the item that the player wears now.</summary>
    protected override void OnChosenExpired(string itemId) => ChangeMenuTab(mCurrTab);

    /// <summary>Opens a tab a frame after all tabs have registered. They do so in their first frame.</summary>
    protected override IEnumerator OpenTab(CustomizationTab tab)
    {
        while (m_tabGroup.GetTabCount() < sWardrobeTabs.Length) yield return null;
        yield return null;
        m_tabGroup.ResetTab();
        // For a tab that the inventory lacks, the first one opens.
        m_tabGroup.SelectTab(Math.Max(0, Array.IndexOf(sWardrobeTabs, tab)));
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
        if (sWardrobeTabs[(int)tab] == mCurrTab) return;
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
        mPet.Node.Active = isPet;
        mFigure.Node.Active = !isPet;
        mPetTools.Active = mPetGift.Node.Active = false;
        mNamePlate.Node.Active = !isPet;
        mStowaway.Play(track: 0, "wave_hand", loop: true);
        ChangeMenuTab(sWardrobeTabs[(int)tab]);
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
        for (int i = 0; i < m_petGameModeObjectList.Count; i++)
        {
            int mode = i + 1; // The modes are numbered from 1.
            m_petGameModeObjectList[i].Active = pet.GameModePowerIndex.Contains(mode);
        }
        mPetGift.Node.Active = HasGift(pet);
        if (mPetGift.Node.Active) mPetGift.OpenPopup(callback: null);
    }

    /// <summary>Whether the pet saves up a reward, which only the equipped one does.</summary>
    static bool HasGift(PetData pet) => Game.PlayerPetManager!.IsPetEquipped(pet.Id) && PetGift.FindOrRequestTask() != null;

    protected override string PriceText(PartInfo part)
    {
        if (IsSoldHere(part)) return base.PriceText(part);
        return ScriptLocalization.Get(currentTab == InventroyTab.ePet ? "BUY POD" : "BUY CRATE");
    }

    /// <summary>Whether the item can be bought right here: emotes, and hats that neither crates nor offers contain.</summary>
    bool IsSoldHere(PartInfo part)
    {
        if (currentTab == InventroyTab.eEmote) return true;
        return currentTab == InventroyTab.eHat && !MatchRules.Of<CrateRow>().ExtraItems.Contains(part.Id) && !CheckForOffer(part.Id);
    }

    /// <summary>Buys the item, or opens the shop that has it: the pet shop for pets, else the offers if one contains the item, else the crates.</summary>
    protected override void OnPriceTapped(PartInfo part)
    {
        if (IsSoldHere(part)) Buy(part);
        else if (currentTab == InventroyTab.ePet) PetShopScript.Open(itemId: PetShopScript.GetPodOf(PetOf(part)!));
        else OfferShopScreen.Open(CheckForOffer(part.Id) ? ShopStreet.kOffer : ShopStreet.kCrate);
    }

    /// <summary>Whether an offer on sale has the item as its first reward. Its other rewards don't count.</summary>
    static bool CheckForOffer(string itemId) =>
        Game.GameOfferManager?.GetOfferToDisplay()?.Exists(offer => offer.Rewards is [var first, ..] && first.ItemId == itemId) == true;

    /// <summary>True if the selected item is the equipped pet. The purchase button then unequips it.</summary>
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
        if (currentTab != InventroyTab.ePet) return;
        if (IsPetWorn && !IsBusy) SetPurchaseButtonUI(ScriptLocalization.Get("UN-EQUIP"), iconName: "", style: "secondary");
        if (part == null || PetOf(part) is not { } pet) return;
        bool isOwned = Game.PlayerPetManager!.IsPetOwned(pet.Id);
        bool isPodLocked = !isOwned && !PetShopScript.HasOpenPod(pet);
        if (isPodLocked) SetPurchaseButtonUI(PriceText(part), iconName: "", style: "secondary");
        UpdateShownPet(part, pet, isOwned);
    }

    /// <summary>Shows the selected pet again if it has become owned or equipped, or no longer is, since it was last shown.</summary>
    void UpdateShownPet(PartInfo part, PetData pet, bool isOwned)
    {
        // Only an owned pet is shown with a sell button, and only a pet that saves up a reward with a gift.
        bool wasOwned = m_sellButton.Node.Active;
        bool hadGift = mPetGift.Node.Active;
        // The player may have sold the last pet of this kind, or hatched the first one.
        if (isOwned != wasOwned) ShowPart(part);
        else if (HasGift(pet) != hadGift) SetPetGiftAndModeInfo(pet);
    }
}
