using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using Quorrels.UI;
using QZ.Core.Maps;
using QZ_MiniTasks;
using VelMora.Core;
using static VelMora.Core.GameActionManager;

namespace Client;

/// <summary>The furniture shop, which looks like a removal van. Players buy props for their own lobby here, and can preview them in the room.</summary>
public sealed class CustomLobbyShopScript : PopUp
{
    enum PropState { Equipped, Owned, Locked, FreeReward, ForSale }

    const string kVia = "Lobby_Store", kTutorialItem = "lobbyshop";
    const float kDropHeight = 260, kDropTime = 0.25f, kSquashScale = 0.8f;

    [Field] Button m_backButton = null!;
    [Field] Label m_hdrText = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] InventoryScrollView m_RoomShopView = null!;
    [Field] Label unlockItemTxt = null!;
    [Field] Label m_selectedItemName = null!;
    [Field] Panel mNamePlate = null!;
    [Field] Label m_selectedItemDescription = null!;
    [Field] Image m_selectedItemIcons = null!;
    [Field] Node mTheme = null!;
    [Field] List<Sprite> m_themeIconList = [];
    [Field] Image m_selectedItemPreview = null!;
    [Field] Node mMover = null!;
    [Field] Button m_purchesButton = null!;
    [Field] FadeGroup canvasCG = null!;

    /// <summary>The shop's part of the lobby's tutorial for new hosts.</summary>
    [Field] Node m_tutorial = null!;
    [Field] List<Node> m_tutorialList = [];
    [Field] Button m_tutorialBtn = null!;

    CustomLobbyShopTab? currentTab;
    LobbyPropInfo? SelectedItem;
    List<string> newUnlockedItem = [];
    int currentTutIndex;
    bool mIsBusy;

    static GameManager Game => GameManager.GetInstance();
    static LobbyPropManager Props => LobbyPropManager.Instance;
    static LevelManager Levels => LevelManager.Instance;
    static IMapManager? Room => Game.MapManager;

    public static void Open(CustomLobbyShopTab tab = CustomLobbyShopTab.Room) =>
        UIManager.Instance.QueuePush(ScreenId.CustomLobbyShopScreenId, new() { ["tabName"] = tab });

    public override void OnSetup()
    {
        m_backButton.Tapped += OnBackButtonPressed;
        m_purchesButton.Tapped += OnPurchesButtonClicked;
        m_tutorialBtn.Tapped += ShowTutorial;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        newUnlockedItem = GameManager.GetNewUnlocklobbyItemList();
        var tab = data.TryGet("tabName", out CustomLobbyShopTab wanted) ? wanted : CustomLobbyShopTab.Room;
        currentTab = null;
        SelectedItem = null;
        currentTutIndex = 0;
        QZPopUpManager.Instance?.HideEmoteWheel();
        m_tabGroup.Init((index, _) => OnTabChanged((CustomLobbyShopTab)index));
        m_tutorial.Active = false;
        Run(OpenFirstTab(tab));
        bool isTutorialDone = GameManager.GetCustonLobbyOnboarding();
        if (!isTutorialDone && Game.currentSelectableLobbyItem == kTutorialItem) ShowTutorial();
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        FilterSearchAction.OnFilterChange += Refresh;
        SDKActions.OnPlayerGameFetched += OnRecordChanged;
    }

    protected override void OnDisabled()
    {
        FilterSearchAction.OnFilterChange -= Refresh;
        SDKActions.OnPlayerGameFetched -= OnRecordChanged;
    }

    /// <summary>Opens the requested tab a frame after all tabs have registered. They do so in their first frame.</summary>
    IEnumerator OpenFirstTab(CustomLobbyShopTab tab)
    {
        while (m_tabGroup.GetTabCount() <= (int)CustomLobbyShopTab.Prop) yield return null; // Prop is the last tab.
        yield return null;
        // Opens the tab anew, even if it is selected already.
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab((int)tab);
    }

    void OnTabChanged(CustomLobbyShopTab tab)
    {
        // The first tab opens by itself, so it makes no click sound.
        if (currentTab != null) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        currentTab = tab;
        m_hdrText.Text = ScriptLocalization.Get(tab switch
        {
            CustomLobbyShopTab.Essentials => "ESSENTIALS",
            CustomLobbyShopTab.Furniture => "FURNITURE",
            CustomLobbyShopTab.Prop => "PROPS",
            _ => "ROOM",
        });
        var props = Props.GetLobbyPropInfoForType(tab.ToString());
        unlockItemTxt.Text = ScriptLocalization.Format("ITEM UNLOCKED : {0}/{1}", Props.GetUnlockedLobbyPropInfoForType(tab.ToString()).Count, props.Count);
        SelectedItem = null;
        var first = props.Find(prop => newUnlockedItem.Contains(prop.Id!)) ?? props.FirstOrDefault();
        // The prop that is shown at once gets no "NEW" tag in the list.
        if (first != null) MarkSeen(first);
        Load(isNewTab: true);
        UpdateNotification();
        if (first != null) ShowItem(first);
    }

    void Load(bool isNewTab)
    {
        var items = Props.GetLobbyPropInfoForType(currentTab.ToString()).ConvertAll(AsItem);
        string sortBy = FilterSearchAction.GetCurrentFilter?.Invoke() ?? FilterSearchScript.Rarity;
        m_RoomShopView.LoadScrollView(items, sortBy, SelectedItem?.Id ?? "", isNew: isNewTab, item => OnItemTapped(item.Id));
    }

    GridItem AsItem(LobbyPropInfo prop) => new(prop.Id!, prop.IconName, prop.Rarity, prop.SortOrder)
    {
        IsOwned = Props.IsLobbyPropItemOwned(prop.Id!),
        IsEquipped = Room?.IsMapItemEquipped(prop.Id!) == true,
        IsLocked = !Props.IsLobbyPropItemOwned(prop.Id!) && !Levels.IsItemUnlockedForPlayerLevel(prop.Id!),
        Tag = newUnlockedItem.Contains(prop.Id!) ? "NEW" : "",
    };

    void UpdateNotification()
    {
        for (var tab = CustomLobbyShopTab.Room; tab <= CustomLobbyShopTab.Prop; tab++)
        {
            bool hasNewItem = Props.GetUnlockedLobbyPropInfoForType(tab.ToString()).Exists(prop => newUnlockedItem.Contains(prop.Id!));
            m_tabGroup.SetTabNotificationBadge((int)tab, hasNewItem && tab != currentTab);
        }
    }

    void OnItemTapped(string id)
    {
        if (Props.GetLobbyPropInfoFor(id) is { } prop) OnItemClicked(prop);
    }

    void OnItemClicked(LobbyPropInfo prop)
    {
        ShowItem(prop);
        // Loaded again without the prop's "NEW" tag.
        if (MarkSeen(prop)) Load(isNewTab: false);
    }

    /// <summary>Selects a prop, and shows its details, its preview and the button for it.</summary>
    void ShowItem(LobbyPropInfo prop)
    {
        SelectedItem = prop;
        m_RoomShopView.Select(prop.Id!);
        m_selectedItemPreview.Sprite = IconManager.Instance.GetIconSprite(prop.IconName);
        m_selectedItemName.Text = ScriptLocalization.Get(prop.Name);
        mNamePlate.ShowRarity(prop.Rarity);
        m_selectedItemDescription.Text = ScriptLocalization.Get(prop.Description);
        // A prop without a known theme counts as Basic, which has no icon.
        _ = Enum.TryParse(prop.ItemTheme, ignoreCase: true, out CustomLobbyItemTheme theme);
        mTheme.Active = theme != CustomLobbyItemTheme.Basic;
        if (mTheme.Active) m_selectedItemIcons.Sprite = m_themeIconList.ElementAtOrDefault((int)theme - 1);
        ShowButton();
        DropPreview();
    }

    /// <summary>Marks a prop as no longer new. Returns false if it wasn't new.</summary>
    bool MarkSeen(LobbyPropInfo prop)
    {
        if (!newUnlockedItem.Remove(prop.Id!)) return false;
        GameManager.SetNewUnlocklobbyItemList(newUnlockedItem);
        return true;
    }

    /// <summary>Drops the selected item onto the board that the mover carries.</summary>
    void DropPreview()
    {
        var item = m_selectedItemPreview.Node.Parent!;
        Tween.StopAll(item);
        item.Position = item.Position with { Y = kDropHeight };
        item.MoveTo(x: null, y: 0, kDropTime).With(Ease.OutBounce);
        Tween.StopAll(mMover);
        mMover.Scale = new(1, kSquashScale);
        mMover.ScaleTo(1, 1, kDropTime).With(Ease.OutBack).After(kDropTime / 2);
        QZ_SoundManager.Instance.PlayAudioClip("Task_Place");
    }

    static bool IsFreeReward(string id) => Levels.HasUnlockedFreeReward(id) && !Levels.IsRewardClaimedFor(id);

    static PropState StateOf(string id)
    {
        if (Props.IsLobbyPropItemOwned(id)) return Room?.IsMapItemEquipped(id) == true ? PropState.Equipped : PropState.Owned;
        if (!Levels.IsItemUnlockedForPlayerLevel(id)) return PropState.Locked;
        return IsFreeReward(id) ? PropState.FreeReward : PropState.ForSale;
    }

    void ShowButton()
    {
        if (SelectedItem is not { Id: { } id, LobbyPropItemElement: { } item }) return;
        var state = StateOf(id);
        int unlockLevel = Levels.GetUnlockLevelFor(id) + 1; // Levels are counted from 0, but shown from 1.
        string words = state switch
        {
            PropState.Equipped => ScriptLocalization.Get("EQUIPPED"),
            PropState.Owned => ScriptLocalization.Get("EQUIP_THIS"),
            PropState.Locked => string.Format(CultureInfo.InvariantCulture, QZ_UI_Screen_Strings.UNLOCK_BY_LEVEL, unlockLevel),
            PropState.FreeReward => QZ_UI_Screen_Strings.CLAIM,
            _ => item.CurrentPriceStr,
        };
        m_purchesButton.ShowPrice(words, state == PropState.ForSale ? IconManager.Instance.GetIconSprite(item.DefaultCurrencyType) : null);
        bool canPress = !mIsBusy && state != PropState.Equipped;
        string activeStyle = state == PropState.Locked ? "secondary" : "play";
        m_purchesButton.Style = canPress ? activeStyle : "off";
        m_purchesButton.Interactable = canPress;
    }

    void OnPurchesButtonClicked()
    {
        if (mIsBusy || SelectedItem is not { Id: { } id, LobbyPropItemElement: { } item } prop) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        switch (StateOf(id))
        {
            case PropState.Equipped or PropState.Owned:
                EquipItem(prop);
                break;
            case PropState.Locked:
                ProgressRoadScreen.Open(Levels.GetUnlockLevelFor(id));
                break;
            case PropState.FreeReward:
                SetBusy(true);
                Claim(prop, item);
                break;
            case PropState.ForSale:
                SetBusy(true);
                Buy(prop, item);
                break;
        }
    }

    void Claim(LobbyPropInfo prop, GameElement item) => Levels.ClaimLevelReward(item, isSuccess =>
    {
        if (!isSuccess) ToastMessageHandler.ShowFailureAboveItems();
        OnReceived(prop, isSuccess);
    });

    void Buy(LobbyPropInfo prop, GameElement item) => QZPopUpManager.PurchaseUIController.PurchaseItem(new(item)
    {
        purchaseCallback = response => OnReceived(prop, response.IsSuccess),
        hasIt = () => Props.IsLobbyPropItemOwned(prop.Id!),
        via = new(eventLocation: kVia),
    });

    void OnReceived(LobbyPropInfo prop, bool isSuccess)
    {
        if (!this.IsAlive()) return;
        SetBusy(false);
        Refresh();
        if (isSuccess) EquipItem(prop);
        else m_purchesButton.ShakeAsRefusal();
    }

    /// <summary>Places a prop. For loose furniture without a free slot, the player is asked whether to replace another piece.</summary>
    void EquipItem(LobbyPropInfo prop)
    {
        if (Room is not { } room) return;
        var slots = room.GetTileAvailabilityDetails(prop);
        if (slots.vacantSlot > 0 || slots.CanReplaceWithoutSlotCheck)
        {
            Equip(room, prop);
            return;
        }
        string question = ScriptLocalization.Format(
            "You can only equip {0} {1} at a time! Do you want to replace an existing item?", slots.maxSlot, Props.GetPropTypeNameFor(prop.SortType));
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(question,
            onClickOfPosBtn: () => Equip(room, prop), posBtnText: QZ_UI_Screen_Strings.YES,
            onClickOfNegBtn: DefaultAlertInfo.JustClose, negBtnText: QZ_UI_Screen_Strings.NO);
    }

    /// <summary>Hides the shop and previews the prop in the room. Saves the prop if the player keeps it, or at once if there is no preview.</summary>
    void Equip(IMapManager room, LobbyPropInfo prop)
    {
        if (CustomLobbyShopUIAction.OnEquip is not { } show)
        {
            Save(room, prop);
            return;
        }
        SetBusy(true);
        ShowShop(false);
        // Hides what would cover the room during the preview.
        CustomLobbyShopUIAction.ShowLobbyPreview?.Invoke(false);
        room.PreviewEquipMapItem(prop.Id!);
        show(room.GetMapItemPos(prop), isKept =>
        {
            // Frees the slot of the preview. If the prop is kept, saving places it there again.
            room.RemovePreviewItem(prop.Id!);
            Game.currentPreviewLobbyItem = "";
            if (isKept) Save(room, prop);
            else RestoreRoom(room);
            CustomLobbyShopUIAction.ShowLobbyPreview?.Invoke(true);
            if (!this.IsAlive()) return; // The start of a match has closed the shop.
            ShowShop(true);
            if (!isKept) SetBusy(false); // Otherwise, Save does it.
        });
    }

    void Save(IMapManager room, LobbyPropInfo prop) => room.EquipMapItem(prop.Id!, response =>
    {
        bool isSaved = response.IsSuccess && room.IsMapItemEquipped(prop.Id!);
        if (isSaved && Game.SFS.IsConnected()) Game.SFS.UpdatePlayerGame();
        if (!isSaved)
        {
            RestoreRoom(room);
            ToastMessageHandler.ShowFailureAboveItems();
        }
        if (!this.IsAlive()) return;
        SetBusy(false);
        Refresh();
        if (isSaved) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickEquip);
        else m_purchesButton.ShakeAsRefusal();
    }, raiseMapUpdateEvent: true);

    /// <summary>Shows the room as it was last saved.</summary>
    static void RestoreRoom(IMapManager room)
    {
        room.RefreshMap(VLSDKManager.CurrentPlayerGame);
        room.OnMapUpdated?.Invoke(CustomMapManager.kLobbyKey);
    }

    void ShowShop(bool value) => canvasCG.Show(value);

    void Refresh()
    {
        if (currentTab == null) return;
        Load(isNewTab: false);
        ShowButton();
    }

    void OnRecordChanged(VLPlayerGame record) => Refresh();

    void SetBusy(bool isBusy)
    {
        mIsBusy = isBusy;
        ShowButton();
    }

    /// <summary>Shows the next page of the shop's tutorial. After the last page, closes the shop, which also finishes the lobby's tutorial.</summary>
    void ShowTutorial()
    {
        if (!m_tutorial.Active)
        {
            // Called with false, this hides the tutorial's marker at the shop.
            LobbyOnBoardingAction.HideInteractablePoint?.Invoke(kTutorialItem, false);
            m_tutorial.Active = true;
        }
        if (currentTutIndex < m_tutorialList.Count)
        {
            for (int i = 0; i < m_tutorialList.Count; i++) m_tutorialList[i].Active = i == currentTutIndex;
            currentTutIndex++;
            return;
        }
        OnBackButtonPressed();
    }

    void OnBackButtonPressed()
    {
        if (Game.isLobbyPreviewActive) return;
        if (m_tutorial.Active) LobbyOnBoardingAction.ResumeOnboarding?.Invoke();
        m_tutorial.Active = false;
        UIManager.Instance.CloseScreenById(id.name);
    }
}
