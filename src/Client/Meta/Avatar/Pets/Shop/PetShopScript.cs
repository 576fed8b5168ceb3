using System.Collections;
using Quorrels.UI;
using QZ_MiniTasks;
using Tarsel.Core;
using VelMora.Core;
using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>The pet shop, with tabs for pods, the player's own pets, and all pets that there are.</summary>
public sealed class PetShopScript : PopUp
{
    const string kNoPet = CustomizatonInfo.DefaultPetId, kPurchaseLocation = "Pet_Shop";
    const string kAllRarities = "";
    const float kDropHeight = 260, kDropTime = 0.25f;

    [Field] Button m_backButton = null!;
    [Field] Label m_hdrText = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] Node m_NoPetState = null!;
    [Field] InventoryScrollView m_PetShopView = null!;

    /// <summary>Decoration that is shown for pods, and for short lists of pets.</summary>
    [Field] Node mHay = null!;

    [Field] Node m_raritySearch = null!;
    [Field] Node m_PetDexSearch = null!;
    [Field] List<CustomizationRaritySearchItem> PetShopRaritySearchBtnList = [];
    [Field] List<CustomizationRaritySearchItem> PetDexSearchBtnList = [];

    [Field] Node m_podDetailObj = null!;
    [Field] Node PodAnimationObj = null!;
    [Field] Image m_rarityAnime_Icon = null!;
    [Field] Panel mPodPlate = null!;
    [Field] Label m_podItemName = null!;
    [Field] Label m_podItemDescription = null!;

    [Field] Node m_petDetailObj = null!;
    [Field] PetUIController mPet = null!;
    [Field] PetNameField m_petNameField = null!;

    /// <summary>An icon for each mode in which pets can use powers, in the order of <see cref="GameMode"/>, which counts from 1.</summary>
    [Field] List<Node> m_petGameModeObjectList = [];

    [Field] Button m_infoButton = null!;
    [Field] Button m_sellButton = null!;
    [Field] Button m_purchesButton = null!;

    [Field] Button m_petGiftClaimBtn = null!;
    [Field] Node m_petGiftClaimObj = null!;
    [Field] GenricCountDownTimer m_petRewardTimer = null!;

    PetShopTab? currentTab;
    PetData? SelectedPetItem;
    PodData? SelectedPodItem;
    PetType currentPetDexTab;
    Action? backBtnTap;
    string mRequestedId = "";
    bool mIsBusy;

    static GameManager Game => GameManager.GetInstance();
    static IPetManager Pets => Game.PlayerPetManager!;

    /// <param name="itemId">Id of the pod or pet to select.</param>
    /// <param name="back">Called when the player goes back; null for <see cref="WayBack.ToMenu"/>.</param>
    public static void Open(PetShopTab tab = PetShopTab.ePod, string itemId = "", Action? back = null, bool hideCurrentScreen = false) =>
        UIManager.Instance.QueuePush(ScreenId.PetShopScreenId, new() { ["tabName"] = tab, ["item"] = itemId, ["bck"] = back },
            shouldHideCurrentScreen: hideCurrentScreen);

    public override void OnSetup()
    {
        m_backButton.Tapped += OnBackButtonPressed;
        m_purchesButton.Tapped += OnPurchesButtonClicked;
        m_infoButton.Tapped += OnInfoTapped;
        m_sellButton.Tapped += () => PetSellPopUpScript.Open(SelectedPetItem!);
        m_petGiftClaimBtn.Tapped += () => PetGift.ClaimReward(() =>
        {
            if (this.IsAlive()) ShowButtons();
        });
        m_PetShopView.RarityInView = rarity =>
        {
            if (currentTab == PetShopTab.ePet) CustomizationUIAction.OnRartyChanged?.Invoke(rarity);
        };
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        var tab = data.TryGet("tabName", out PetShopTab wanted) ? wanted : PetShopTab.ePod;
        data.TryGet("item", out string? item);
        mRequestedId = item ?? "";
        // At present, nothing opens the shop with a link.
        if (data.TryGet("dplk", out VLDeeplinkData? link) && link != null)
        {
            // Pets hatch from pods, so a link to a pet opens the pods.
            if (link.Category == StoreItemType.Pet) tab = PetShopTab.ePod;
            mRequestedId = link.Item ?? "";
        }
        backBtnTap = data.TryGet("bck", out Action? back) ? back : null;
        currentTab = null;
        QZPopUpManager.Instance?.HideEmoteWheel();
        m_tabGroup.Init((index, _) => OnTabChanged((PetShopTab)index));
        Run(OpenFirstTab(tab));
        PetNewFeaturePopupScript.ShowOnce();
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        CustomizationUIAction.OnRairtySearchBtnClick += OnRairtySearchBtnClick;
        PetShopUIAction.OnPetShopTabChange += SelectTab;
        PetShopUIAction.OnPetChange += UpdatePetShopItems;
        SDKActions.OnPlayerGameFetched += OnRecordChanged;
        PlayerTaskManager.OnPlayerTaskRefreshed += OnTaskRefreshed;
    }

    protected override void OnDisabled()
    {
        CustomizationUIAction.OnRairtySearchBtnClick -= OnRairtySearchBtnClick;
        PetShopUIAction.OnPetShopTabChange -= SelectTab;
        PetShopUIAction.OnPetChange -= UpdatePetShopItems;
        SDKActions.OnPlayerGameFetched -= OnRecordChanged;
        PlayerTaskManager.OnPlayerTaskRefreshed -= OnTaskRefreshed;
    }

    /// <summary>Opens the requested tab a frame after all tabs have registered. They do so in their first frame.</summary>
    IEnumerator OpenFirstTab(PetShopTab tab)
    {
        while (m_tabGroup.GetTabCount() <= (int)PetShopTab.eDex) yield return null;
        yield return null;
        m_tabGroup.ResetTab();
        SelectTab(tab, mRequestedId);
    }

    void SelectTab(PetShopTab tab, string itemId)
    {
        mRequestedId = itemId;
        bool hasPets = Pets.GetAllOwnedPets(kAllRarities).Count > 0;
        m_tabGroup.ShowTab((int)PetShopTab.ePet, hasPets);
        if (tab != currentTab)
        {
            // This calls OnTabChanged, which loads the items.
            m_tabGroup.SelectTab((int)tab);
            return;
        }
        LoadItems(isNew: false);
        SelectPreferred();
    }

    void OnTabChanged(PetShopTab tab)
    {
        if (currentTab != null) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        currentTab = tab;
        m_hdrText.Text = ScriptLocalization.Get(tab switch { PetShopTab.ePod => "POD SHOP", PetShopTab.ePet => "PET INVENTORY", _ => "PET DEX" });
        bool isPod = tab == PetShopTab.ePod;
        m_podDetailObj.Active = PodAnimationObj.Active = isPod;
        m_petDetailObj.Active = mPet.Node.Active = !isPod;
        currentPetDexTab = PetType.None;
        CheckForSearchButtons();
        LoadItems(isNew: true);
        SelectPreferred();
        mRequestedId = "";
    }

    void SelectPreferred()
    {
        if (currentTab == PetShopTab.ePod)
        {
            if (FindPreferredPod() is { } first) OnPodItemClicked(first);
            return;
        }
        if (FindPreferredPet() is not { } chosen) return;
        OnPetItemClicked(chosen);
        m_PetShopView.ScrollToPartInfo(chosen.Id);
    }

    /// <summary>Returns the requested pod, or else preferably one that isn't locked.</summary>
    PodData? FindPreferredPod()
    {
        var offers = Pets.GetAllPods().ConvertAll(PodOffer.Of);
        string defaultId = Pets.GetPetSetting().PodDefaultId;
        return FindPod(offer => offer.Pod.Id == mRequestedId)
            ?? FindPod(offer => offer.Kind == PodOfferKind.Hatch)
            ?? FindPod(offer => offer.Kind == PodOfferKind.LevelReward)
            ?? FindPod(offer => offer.Kind == PodOfferKind.Price && offer.Pod.Id == defaultId)
            ?? FindPod(offer => offer.Kind == PodOfferKind.Price)
            ?? FindFirstToUnlock();

        PodData? FindPod(Func<PodOffer, bool> isWanted) => offers.Where(isWanted).Select(offer => offer.Pod).FirstOrDefault();

        // Only called if all pods are locked.
        PodData? FindFirstToUnlock() => offers.OrderBy(offer => offer.Level).Select(offer => offer.Pod).FirstOrDefault();
    }

    /// <summary>Returns the requested pet. Else prefers the equipped one in the tab of the player's pets, and the default one in the tab of all pets.</summary>
    PetData? FindPreferredPet()
    {
        var pets = PetsOfTab();
        if (pets.Find(pet => pet.Id == mRequestedId) is { } requested) return requested;
        var preferred = currentTab == PetShopTab.ePet
            ? pets.Find(pet => Pets.IsPetEquipped(pet.Id))
            : pets.Find(pet => pet.Id == Pets.GetPetSetting().DefaultFor(currentPetDexTab));
        return preferred ?? pets.FirstOrDefault();
    }

    List<PetData> PetsOfTab() => currentTab == PetShopTab.ePet
        ? Pets.GetAllOwnedPets(kAllRarities)
        : [.. Pets.GetAllPetsBasedOnSpeices(currentPetDexTab).OrderBy(pet => pet.SpeciesType).ThenBy(pet => pet.Breed, StringComparer.CurrentCulture)];

    void LoadItems(bool isNew)
    {
        var items = currentTab == PetShopTab.ePod ? Pets.GetAllPods().ConvertAll(AsItem) : PetsOfTab().ConvertAll(AsItem);
        m_NoPetState.Active = currentTab == PetShopTab.ePet && items.Count == 0;
        string? sortBy = currentTab switch { PetShopTab.ePod => null, PetShopTab.ePet => FilterSearchScript.Rarity, _ => FilterSearchScript.Group };
        string selected = (currentTab == PetShopTab.ePod ? SelectedPodItem?.Id : SelectedPetItem?.Id) ?? "";
        m_PetShopView.LoadScrollView(items, sortBy, selected, isNew, item => OnItemTapped(item.Id));
        mHay.Active = currentTab == PetShopTab.ePod || m_PetShopView.GetFilledRows() <= 2;
    }

    static GridItem AsItem(PodData pod)
    {
        var offer = PodOffer.Of(pod);
        return new(pod.Id, pod.Image, pod.Rarity, Sort: 0)
        {
            // The list darkens items that aren't owned, but pods should be bright.
            IsOwned = true,
            IsLocked = offer.Kind == PodOfferKind.Level,
            Quantity = offer.Owned,
            Badge = offer.Kind switch
            {
                PodOfferKind.Hatch => QZ_UI_Screen_Strings.HATCH,
                PodOfferKind.LevelReward => QZ_UI_Screen_Strings.CLAIM,
                _ => Badge(pod.BadgeText),
            },
        };
    }

    GridItem AsItem(PetData pet)
    {
        bool isOwned = Pets.IsPetOwned(pet.Id), isMine = currentTab == PetShopTab.ePet;
        string icon = isOwned ? pet.Name : pet.Breed + "_lock";
        return new(pet.Id, icon, pet.Rarity, pet.Sort)
        {
            Group = pet.Breed,
            IsOwned = isOwned,
            IsEquipped = isMine && Pets.IsPetEquipped(pet.Id),
            Quantity = isMine ? Pets.GetPlayerPetDetails(pet.Id)!.Value.quantity : 0,
            Badge = Badge(pet.BadgeText),
        };
    }

    static string Badge(string? term) => string.IsNullOrEmpty(term) ? "" : ScriptLocalization.Get(term);

    void OnItemTapped(string id)
    {
        if (Pets.GetPodData(id) is { } pod) OnPodItemClicked(pod);
        else if (Pets.GetPet(id) is { } pet)
        {
            OnPetItemClicked(pet);
            if (Pets.IsPetOwned(id)) mPet.Cheer();
        }
    }

    void OnPetItemClicked(PetData pet)
    {
        SelectedPetItem = pet;
        m_PetShopView.Select(pet.Id);
        mPet.Show(pet, Pets.IsPetOwned(pet.Id));
        m_petNameField.Show(pet);
        for (int i = 0; i < m_petGameModeObjectList.Count; i++)
        {
            int mode = i + 1; // The modes are numbered from 1.
            m_petGameModeObjectList[i].Active = pet.GameModePowerIndex.Contains(mode);
        }
        ShowButtons();
    }

    void OnPodItemClicked(PodData pod)
    {
        bool isNew = SelectedPodItem != pod;
        SelectedPodItem = pod;
        m_PetShopView.Select(pod.Id);
        m_rarityAnime_Icon.Sprite = pod.BreedIcon;
        mPodPlate.ShowRarity(pod.Rarity);
        m_podItemName.Text = ScriptLocalization.Get(pod.Name).ToUpperInvariant();
        m_podItemDescription.Text = ScriptLocalization.Get(pod.Description);
        ShowButtons();
        if (!isNew) return;
        var holder = m_rarityAnime_Icon.Node.Parent!;
        Tween.StopAll(holder);
        holder.Position = holder.Position with { Y = kDropHeight };
        holder.MoveTo(x: null, y: 0, kDropTime).With(Ease.OutBounce);
    }

    void ShowButtons()
    {
        m_sellButton.Node.Active = currentTab == PetShopTab.ePet;
        var pod = currentTab == PetShopTab.ePod ? SelectedPodItem : null;
        var pet = currentTab == PetShopTab.ePod ? null : SelectedPetItem;
        if (pod != null) PodOffer.Of(pod).Show(m_purchesButton);
        if (pet != null) ShowActionFor(pet);
        m_purchesButton.Interactable = !mIsBusy;
        bool isPetEquipped = pet != null && Pets.GetCurrentEquippedPet() == pet;
        ShowGift(isPetEquipped);
    }

    /// <summary>Shows on the button what the player can do: equip the pet, take it off, or buy a pod from which it hatches.</summary>
    void ShowActionFor(PetData pet)
    {
        bool isOwned = Pets.IsPetOwned(pet.Id), isWorn = Pets.IsPetEquipped(pet.Id);
        string equipText = isWorn ? "UN-EQUIP" : "EQUIP_THIS";
        m_purchesButton.ShowPrice(ScriptLocalization.Get(isOwned ? equipText : "BUY POD"), currencyIcon: null);
        bool canGetOrEquip = !isWorn && (isOwned || HasOpenPod(pet));
        m_purchesButton.Style = canGetOrEquip ? "play" : "secondary";
    }

    void ShowGift(bool isPetEquipped)
    {
        var gift = isPetEquipped ? PetGift.FindOrRequestTask() : null;
        // The gift can be claimed when the time of its task is up.
        bool isReady = gift?.IsExpired() == true;
        m_petGiftClaimBtn.Node.Active = isReady;
        m_petGiftClaimObj.Active = gift != null && !isReady;
        if (m_petGiftClaimObj.Active) m_petRewardTimer.SetTimer(GameTimerManager.Instance.GetTimerWithId(gift!.TaskId));
    }

    /// <summary>Shows the buttons of the tab. Those for rarities scroll the list of the player's pets, those for species filter the list of all pets.</summary>
    void CheckForSearchButtons()
    {
        m_raritySearch.Active = currentTab != PetShopTab.eDex;
        m_PetDexSearch.Active = currentTab == PetShopTab.eDex;
        EnableRarities();
        foreach (var button in PetDexSearchBtnList)
        {
            // These buttons name a species in place of a rarity.
            var species = Enum.Parse<PetType>(button.Rarity);
            button.EnableRarirtyBtn(Pets.GetAllPetsBasedOnSpeices(species).Count > 0);
        }
        string chosenButton = currentTab == PetShopTab.eDex ? currentPetDexTab.ToString() : kAllRarities;
        CustomizationUIAction.OnRartyChanged?.Invoke(chosenButton);
    }

    /// <summary>Shows a button for each rarity of which the player has pets. In the tab of pods, shows only the button for all rarities.</summary>
    void EnableRarities()
    {
        foreach (var button in PetShopRaritySearchBtnList)
        {
            bool isForAll = button.Rarity == kAllRarities;
            if (currentTab == PetShopTab.ePod) button.EnableRarirtyBtn(isForAll);
            else button.EnableRarirtyBtn(!isForAll && Pets.GetAllOwnedPets(button.Rarity).Count > 0);
        }
    }

    void OnRairtySearchBtnClick(string filter)
    {
        if (currentTab == PetShopTab.ePet) m_PetShopView.ScrollToRairtyGroup(filter);
        if (currentTab != PetShopTab.eDex) return;
        currentPetDexTab = Enum.Parse<PetType>(filter);
        mRequestedId = "";
        LoadItems(isNew: true);
        SelectPreferred();
    }

    void OnPurchesButtonClicked()
    {
        if (mIsBusy) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (currentTab == PetShopTab.ePod)
        {
            TakePod();
            return;
        }
        if (SelectedPetItem is not { } pet) return;
        if (!Pets.IsPetOwned(pet.Id)) SelectTab(PetShopTab.ePod, GetPodOf(pet));
        else Equip(Pets.IsPetEquipped(pet.Id) ? kNoPet : pet.Id);
    }

    /// <summary>Id of the pod with the best chance for a pet, if possible one that the player has unlocked. Empty if there is none.</summary>
    public static string GetPodOf(PetData pet)
    {
        var pods = Pets.GetAllPods().Where(pod => ChanceIn(pod) != null);
        return pods.MaxBy(pod => (IsUnlocked(pod), ChanceIn(pod)))?.Id ?? "";

        float? ChanceIn(PodData pod) => Array.Find(pod.Items, item => item.Id == pet.Id)?.Distribution;
    }

    /// <summary>Whether the player has unlocked a pod from which the pet can hatch.</summary>
    public static bool HasOpenPod(PetData pet) => Pets.GetPodData(GetPodOf(pet)) is { } pod && IsUnlocked(pod);

    static bool IsUnlocked(PodData pod) => PodOffer.Of(pod).Kind != PodOfferKind.Level;

    void Equip(string petId)
    {
        SetBusy(true);
        Game.UpdatePet(petId, look =>
        {
            QZ_GameEventHandler.Instance().TriggerOnPlayerAvatarChangedEvent();
            PetShopUIAction.OnPetChange?.Invoke();
            if (!this.IsAlive()) return;
            SetBusy(false);
            if (look.Pet != petId)
            {
                m_purchesButton.ShakeAsRefusal();
                ToastMessageHandler.ShowFailureAboveItems();
            }
            else if (petId != kNoPet)
            {
                QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickEquip);
                mPet.Cheer();
            }
        });
    }

    void TakePod()
    {
        if (SelectedPodItem is not { } pod) return;
        var offer = PodOffer.Of(pod);
        switch (offer.Kind)
        {
            // The road only shows which level is needed, so the shop stays open below.
            case PodOfferKind.Level: OpenRoad(offer); break;
            // Rewards are claimed on the road of levels. Only in a lobby, the player gets the pod right here.
            case PodOfferKind.LevelReward when Game.gameState != SubState.Lobby:
                UIManager.Instance.CloseScreenById(id.name);
                OpenRoad(offer);
                break;
            case PodOfferKind.LevelReward:
                SetBusy(true);
                LevelManager.Instance.ClaimLevelReward(pod.PodElement!, isSuccess =>
                {
                    if (!isSuccess) ToastMessageHandler.ShowFailureAboveItems();
                    Hatch(pod, isSuccess);
                });
                break;
            default:
                SetBusy(true);
                offer.Take(kPurchaseLocation, hasPod => Hatch(pod, hasPod));
                break;
        }
    }

    /// <summary>Shows the pod's level on the road of levels, which counts them from 0.</summary>
    static void OpenRoad(PodOffer offer) => ProgressRoadScreen.Open(level: offer.Level - 1, wanted: offer.Pod.Id);

    void Hatch(PodData pod, bool hasPod)
    {
        if (hasPod) PodHatchingScript.HatchPod([pod], _ => Done());
        else
        {
            Done();
            if (this.IsAlive()) m_purchesButton.ShakeAsRefusal();
        }

        void Done()
        {
            if (!this.IsAlive()) return;
            SetBusy(false);
            UpdatePetShopItems();
        }
    }

    void OnInfoTapped()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (currentTab != PetShopTab.ePod) PetInfoPopUpScript.Open(SelectedPetItem!);
        else PodInfoPopUpScript.Open(SelectedPodItem!);
    }

    /// <summary>Updates tabs, list and buttons after a change.</summary>
    void UpdatePetShopItems()
    {
        if (currentTab == null) return;
        m_tabGroup.ShowTab((int)PetShopTab.ePet, Pets.GetAllOwnedPets(kAllRarities).Count > 0);
        EnableRarities();
        LoadItems(isNew: false);
        // The player may have sold the last pet of this kind.
        if (currentTab == PetShopTab.ePet && SelectedPetItem is { } pet && !Pets.IsPetOwned(pet.Id)) SelectPreferred();
        else ShowButtons();
    }

    void OnRecordChanged(VLPlayerGame record) => UpdatePetShopItems();
    void OnTaskRefreshed(Api.PlayerTask task) => ShowButtons();

    void SetBusy(bool isBusy)
    {
        mIsBusy = isBusy;
        ShowButtons();
    }

    void OnBackButtonPressed()
    {
        UIManager.Instance.CloseScreenById(id.name);
        Action back = backBtnTap ?? WayBack.ToMenu;
        backBtnTap = null;
        back();
    }
}
