using Client;
using Protocol.Rooms;

namespace Quorrels.UI.Screens;

/// <summary>Who is out picks the hero to come back with.</summary>
public sealed class SwapStarScreenScript : PopUp, IListSource
{
    const float kCellSize = 415, kBeforeScroll = 0.5f, kScrollTime = 0.5f;

    [Field] Label txtMyNumberOfLives = null!;
    [Field] Label mHeaderTxt = null!;
    [Field] Label m_unlockCharTxt = null!;
    [Field] Button m_back = null!;
    [Field] ScrollList m_StarView = null!;
    [Field] Template m_shopRowPrefab = null!;

    readonly List<IPlayerHero> heros = [];
    string searchHeroName = "";
    int currentIndex;

    static State? Room => GameManager.GetInstance().GameData.State;
    static IHeroInventory? Inventory => GameManager.GetInstance().HeroManager?.CurrentHeroInventory;

    public override void OnSetup() => m_back.Tapped += Close;

    public override void OnPush(Data data)
    {
        PushFinished();
        Inventory?.Refresh();
        searchHeroName = GameManager.GetInstance().HeroManager?.BuildHeroConfigWithHeroId(Room.MyPlayer().GetHeroId())?.BaseId ?? Inventory?.GetCurrentHero()?.BaseId ?? "";
        var unlocked = Inventory?.GetUnlockedHeros() ?? [];
        heros.Clear();
        heros.AddRange(FilterSearchScript.GetFilterData(unlocked, FilterSearchScript.SwapRarity, searchHeroName));
        currentIndex = heros.FindIndex(hero => hero.BaseId == searchHeroName);
        m_unlockCharTxt.Text = $"{unlocked.Count} / {Inventory?.GetSupportedHeros().Count ?? 0}";
        UpdateText();
        m_StarView.Source = this;
        m_StarView.Reload(0);
        Schedule(CheckForRowIndexItem, kBeforeScroll);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => Texts.Changed += UpdateText;

    protected override void OnDisabled() => Texts.Changed -= UpdateText;

    public int GetNumberOfCells(ScrollList list) => heros.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCellSize;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = list.GetCell(m_shopRowPrefab);
        cell.Node.GetBelow<SwapStarItemScript>(true)!.SetItemInfo(heros[dataIndex], heros[dataIndex].BaseId == searchHeroName, Choose);
        return cell;
    }

    void UpdateText()
    {
        mHeaderTxt.Text = ScriptLocalization.Get("SELECT HERO").ToUpperInvariant();
        int lives = Room.MyPlayer().GetNumberOfLives();
        txtMyNumberOfLives.Node.Parent!.Active = Room.IsLivesEnabled();
        txtMyNumberOfLives.Text = $"{(lives == 1 ? QZ_UI_Screen_Strings.LIFE : QZ_UI_Screen_Strings.LIVES)} : {lives}";
    }

    void CheckForRowIndexItem()
    {
        Unschedule(CheckForRowIndexItem);
        if (currentIndex >= 0) m_StarView.JumpTo(currentIndex, 0.5f, 0.5f, time: kScrollTime);
    }

    /// <summary>The room hears it and sends him back as that hero.</summary>
    void Choose(IPlayerHero hero, float speed)
    {
        if (Room.MyPlayer() is { } me)
        {
            var chosen = hero.ToHero();
            chosen.speed *= speed;
            me.SetHeroData(chosen);
            CTFComponentUpdate(me, chosen.health);
        }
        Close();
    }

    static void CTFComponentUpdate(Actor me, int health) => me.SetPlayerHealth(new PlayerHealth { health = health }, me.IsBot());

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
