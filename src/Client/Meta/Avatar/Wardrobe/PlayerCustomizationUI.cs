using System.Collections;
using QZ.Core;
using Tarsel.Core;

namespace Client;

/// <summary>The wardrobe. A figure shows at once how the selected item looks on the player.</summary>
public sealed class PlayerCustomizationUI : WardrobeScreen
{
    const string kHostView = "create", kPodiumPrefix = "podium_", kMoveTermPrefix = "MOVE_";
    const float kPuddleStartScale = 0.3f, kPuddleGrowTime = 0.25f;

    [Field] CustomizationMenu MenuRef = null!;
    [Field] Label ItemDescription = null!;
    [Field] Node mPaper = null!;
    [Field] Image mPodium = null!;
    [Field] Image mPuddle = null!;

    /// <summary>The bar above the list, with a button for each rarity.</summary>
    [Field] Node mRaritySearchTab = null!;
    [Field] List<CustomizationRaritySearchItem> mRaritySearchBtns = [];

    /// <summary>Name of the tab. Replaces the rarity buttons on tabs whose items have no rarities.</summary>
    [Field] Label mTabName = null!;
    [Field] Button m_petCustomizeBtn = null!;
    [Field] Button m_lobbyCustomizeBtn = null!;

    protected override string SortOrder => FilterSearchScript.Rarity;
    protected override CustomizationTab FirstTab => CustomizationTab.Skin;

    /// <summary>True if the screen was opened by a link from the daily login rewards, until its first tab has opened.</summary>
    bool dailyLoginCall => deeplinkData is { isDailyLoginCustmizationLink: true };

    static bool CanOpenOtherShops => Game.gameState != SubState.GameStats && Game.GameData.GetMyPlayer() is not { IsSpectator: true };

    public override void OnSetup()
    {
        base.OnSetup();
        MenuRef.OnMenuChanged = SelectTabMenu;
        m_petCustomizeBtn.Tapped += OpenPets;
        m_lobbyCustomizeBtn.Tapped += OpenLobby;
        m_PetDexShopView.RarityInView = rarity => GameActionManager.CustomizationUIAction.OnRartyChanged?.Invoke(rarity);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        GameActionManager.CustomizationUIAction.OnRairtySearchBtnClick += m_PetDexShopView.ScrollToRairtyGroup;
        InitializePetShopButton();
        InitializeLobbyShopButton();
    }

    void InitializePetShopButton() => m_petCustomizeBtn.Node.Active = CanOpenOtherShops;
    void InitializeLobbyShopButton() => m_lobbyCustomizeBtn.Node.Active = CanOpenOtherShops && Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;

    protected override void OnDisabled()
    {
        base.OnDisabled();
        GameActionManager.CustomizationUIAction.OnRairtySearchBtnClick -= m_PetDexShopView.ScrollToRairtyGroup;
    }

    protected override IEnumerator OpenTab(CustomizationTab tab)
    {
        MenuRef.Reset();
        foreach (var item in MenuRef.MenuItems)
        {
            item.EnableDisableTab(); // Hides the tab for emotes if the game has none.
            ActivateMenuTab(item.Tab, activate: false);
        }
        ShowCurrentColorUI(false);
        ShowRaritySearchTabUI(false);
        yield return null; // First, the screen finishes opening.
        MenuRef.OnMenuSelected(MenuRef.MenuItems.Find(item => item.Tab == tab) ?? MenuRef.MenuItems.Find(item => item.Tab == FirstTab));
    }

    void SelectTabMenu(CustomizationTab tab)
    {
        // The new tab comes second, since some tabs share an object, such as the label with their name.
        ActivateMenuTab(mCurrTab, activate: false);
        ActivateMenuTab(tab, activate: true);
        ShowHeaderOf(tab);
        ChangeMenuTab(tab);
    }

    /// <summary>Shows or hides the objects that are visible only on certain tabs.</summary>
    void ActivateMenuTab(CustomizationTab tab, bool activate)
    {
        foreach (var tabObject in MenuRef.GetSelectMenuObject(tab)?.TabObjects ?? []) tabObject.Active = activate;
    }

    /// <summary>Shows the rarity buttons above the list, or the tab's name if its items have no rarities. For colours, also shows the current one.</summary>
    void ShowHeaderOf(CustomizationTab tab)
    {
        bool isColor = tab == CustomizationTab.Color;
        bool hasRarities = !isColor && tab != CustomizationTab.Animation;
        ShowCurrentColorUI(isColor);
        ShowRaritySearchTabUI(hasRarities);
        // The label is visible only on the tabs of the colours and the moves.
        mTabName.Text = ScriptLocalization.Get(isColor ? "COLORS" : "MOVES");
    }

    void ShowCurrentColorUI(bool show) => CurrentColorHolder.Active = show;
    void ShowRaritySearchTabUI(bool show) => mRaritySearchTab.Active = show;

    protected override List<GridItem> GetItems(CustomizationTab tab) =>
        tab == CustomizationTab.Animation ? PopulateAnimationButtons() : base.GetItems(tab);

    protected override void OnItemsListed(List<GridItem> items)
    {
        // Animations have no rarities.
        if (mCurrTab != CustomizationTab.Animation) CheckRairtyBtns(items);
    }

    /// <summary>Shows the buttons of those rarities that occur among the items, and hides the others.</summary>
    void CheckRairtyBtns(List<GridItem> items)
    {
        foreach (var button in mRaritySearchBtns) button.EnableRarirtyBtn(items.Exists(item => item.Rarity == button.Rarity));
    }

    protected override void Choose(string id, bool isTapped)
    {
        if (mCurrTab != CustomizationTab.Animation)
        {
            base.Choose(id, isTapped);
            return;
        }
        // The tab has just opened, and the figure may still wear an item of the previous one.
        if (!isTapped) SetCurrentPlayerColorAndSkin();
        SelectAnimation(id);
    }

    void SelectAnimation(string animationName)
    {
        mFigure.Play(track: 0, animationName, loop: true);
        ShowDescription(NameOf(animationName)!, description: "", Rarity.Free);
    }

    protected override void ShowDescription(string name, string description, string rarity)
    {
        base.ShowDescription(name, description, rarity);
        SetItemDescriptionText(description);
        mPodium.Sprite = Content.Get<Sprite>(kPodiumPrefix + rarity) ?? mPodium.Sprite;
    }

    /// <summary>Shows the description on a sheet of paper, or hides the sheet if there is no description.</summary>
    void SetItemDescriptionText(string text)
    {
        ItemDescription.Text = text;
        mPaper.Active = text != "";
    }

    protected override void ApplyColor(ColorInfo color)
    {
        base.ApplyColor(color);
        mPuddle.Node.Active = true;
        mPuddle.Color = color.Color;
        mPuddle.Node.Scale = new(kPuddleStartScale);
        mPuddle.Node.ScaleTo(1, 1, kPuddleGrowTime).With(Ease.OutBack);
    }

    protected override void ShowColorless()
    {
        base.ShowColorless();
        mPuddle.Node.Active = false;
    }

    /// <summary>Lists the animations that have a display name. The others only make sense in their scenes.</summary>
    static List<GridItem> PopulateAnimationButtons()
    {
        var clips = (AvatarManager.Instance.DefaultAsset?.Clips ?? []).Where(clip => NameOf(clip) != null);
        // The figure begins with the idle animation, which is therefore marked as the equipped one.
        return [.. clips.Select((clip, i) => new AnimGridItem(clip, i) { Name = NameOf(clip)!, IsOwned = true, IsEquipped = clip == kIdle })];
    }

    static string? NameOf(string clip) => Texts.Find(kMoveTermPrefix + clip.ToUpperInvariant());

    void OpenPets()
    {
        // Doesn't happen in play: the screen forgets the link when its first tab opens, before the player can tap the button.
        if (dailyLoginCall)
        {
            PetShopScript.Open(back: () => { }, hideCurrentScreen: true);
            return;
        }
        UIManager.Instance.CloseScreenById(id.name);
        PetShopScript.Open(back: () =>
        {
            if (Game.gameState != SubState.GameStats) QZPopUpManager.Instance?.ShowCustomizeStore();
        });
    }

    /// <summary>Hosts a room, since players furnish their lobby there.</summary>
    void OpenLobby()
    {
        DeeplinkManager.ProcessDeeplinkData(new VLDeeplinkData { View = kHostView });
        UIManager.Instance.CloseScreenById(id.name);
    }
}
