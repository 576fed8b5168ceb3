using QZ.Core;
using Tarsel.Core;

namespace Client;

/// <summary>The wardrobe: whatever the player tries on, he sees himself in it at once.</summary>
public sealed class PlayerCustomizationUI : WardrobeScreen
{
    const string kHostView = "create", kPodium = "podium_", kMove = "MOVE_";

    [Field] Label ItemDescription = null!;
    [Field] Image mPodium = null!;
    [Field] Image mPuddle = null!;

    /// <summary>The bar under the crown, with a button for each rarity.</summary>
    [Field] Node mRaritySearchTab = null!;
    [Field] List<CustomizationRaritySearchItem> mRaritySearchBtns = [];

    /// <summary>In place of the bar where nothing is rare.</summary>
    [Field] Label mTabName = null!;
    [Field] Button m_petCustomizeBtn = null!;
    [Field] Button m_lobbyCustomizeBtn = null!;

    protected override string Way => FilterSearchScript.Rarity;
    protected override CustomizationTab FirstTab => CustomizationTab.Skin;

    static bool MayLeave => Game.gameState != SubState.GameStats && Game.GameData.GetMyPlayer() is not { IsSpectator: true };

    public override void OnSetup()
    {
        base.OnSetup();
        m_petCustomizeBtn.Tapped += OpenPets;
        m_lobbyCustomizeBtn.Tapped += OpenLobby;
        mGrid.RarityInView = rarity => GameActionManager.CustomizationUIAction.OnRartyChanged?.Invoke(rarity);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        GameActionManager.CustomizationUIAction.OnRairtySearchBtnClick += mGrid.ScrollToRarity;
        m_petCustomizeBtn.Node.Active = MayLeave;
        m_lobbyCustomizeBtn.Node.Active = MayLeave && Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        GameActionManager.CustomizationUIAction.OnRairtySearchBtnClick -= mGrid.ScrollToRarity;
    }

    protected override void SelectTab(CustomizationTab tab)
    {
        bool hasRarities = tab is not (CustomizationTab.Color or CustomizationTab.Animation);
        mRaritySearchTab.Active = hasRarities;
        mTabName.Node.Active = !hasRarities;
        mTabName.Text = ScriptLocalization.Get(tab == CustomizationTab.Color ? "COLORS" : "MOVES");
        mPuddle.Node.Active = tab == CustomizationTab.Color;
        base.SelectTab(tab);
        if (tab == CustomizationTab.Animation) m_purchaseButton.Node.Active = false;
    }

    protected override List<GridItem> GetItems(CustomizationTab tab)
    {
        if (tab == CustomizationTab.Animation) return [.. GetClips()];
        var items = base.GetItems(tab);
        foreach (var button in mRaritySearchBtns) button.EnableRarirtyBtn(items.Exists(item => item.Rarity == button.Rarity));
        return items;
    }

    protected override void Choose(string id, bool isTapped)
    {
        if (CurrentTab != CustomizationTab.Animation)
        {
            base.Choose(id, isTapped);
            return;
        }
        if (!isTapped) ShowMyself();
        mFigure.Play(0, id, true);
        ShowWords(NameOf(id)!, "", Rarity.Free);
    }

    protected override void ShowWords(string name, string description, string rarity)
    {
        base.ShowWords(name, description, rarity);
        ItemDescription.Text = description;
        mPodium.Sprite = Content.Get<Sprite>(kPodium + rarity) ?? mPodium.Sprite;
    }

    protected override void ShowColor(ColorInfo color)
    {
        base.ShowColor(color);
        mPuddle.Color = color.Color;
        mPuddle.Node.Scale = new(0.3f);
        mPuddle.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
    }

    /// <summary>Those that have a name for players; the others only make sense in their scene.</summary>
    IEnumerable<GridItem> GetClips() => (AvatarManager.Instance.DefaultAsset?.Clips ?? []).Where(clip => NameOf(clip) != null)
        .Select((clip, i) => new GridItem(clip, "", "", i) { Name = NameOf(clip)!, IsOwned = true, IsEquipped = clip == kIdle });

    static string? NameOf(string clip) => Texts.Find(kMove + clip.ToUpperInvariant());

    void OpenPets()
    {
        UIManager.Instance.CloseScreenById(id.name);
        PetShopScript.Open(back: () =>
        {
            if (Game.gameState != SubState.GameStats) QZPopUpManager.Instance?.ShowCustomizeStore();
        });
    }

    void OpenLobby()
    {
        DeeplinkManager.ProcessDeeplinkData(new VLDeeplinkData { View = kHostView });
        UIManager.Instance.CloseScreenById(id.name);
    }
}
