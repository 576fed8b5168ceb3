using Client;
using Protocol.Rooms;

namespace Quorrels.UI.Screens;

/// <summary>Lets a knocked-out player choose the hero to respawn as.</summary>
public sealed class SwapStarScreenScript : HeroStripScreen
{
    [Field] Label txtMyNumberOfLives = null!;
    [Field] SwapStarItemScrollView m_StarView = null!;

    static GameManager Game => GameManager.GetInstance();
    static Actor? Me => Game.GameData.State.MyPlayer();

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI();
    }

    public void InitializeUI()
    {
        ShowStrip(SwapStarItemScript.HeroInPlay ?? Inventory?.GetCurrentHero()?.BaseId ?? "");
        if (Me is not null) Game.SFS.SendBrowseHeroesAction();
    }

    /// <summary>Keeps the current hero, and sends that choice, so that the room doesn't wait any longer.</summary>
    public override void OnBackTapped()
    {
        if (Me.GetHeroData() is { } hero) Me.SetHeroData(hero);
        Close();
    }

    protected override void UpdateText()
    {
        mHeaderTxt.Text = ScriptLocalization.Get("SELECT HERO").ToUpperInvariant();
        int lives = Me.GetNumberOfLives();
        // "IsLive" means that the number of lives is limited.
        txtMyNumberOfLives.Node.Parent!.Active = Game.IsLive;
        string unit = lives == 1 ? QZ_UI_Screen_Strings.LIFE : QZ_UI_Screen_Strings.LIVES;
        txtMyNumberOfLives.Text = $"{unit} : {lives}";
    }

    // The given list has all heroes, but players can respawn only as those that they have unlocked.
    protected override void ShowCards(List<IPlayerHero> heros) => m_StarView.LoadScrollView(Inventory?.GetUnlockedHeros() ?? [], searchHeroName);

    /// <summary>
    /// Closes the screen when the room ends the choice. The card with the countdown does so as well, but it doesn't exist while it is out of view.
    /// </summary>
    protected override void OnFrame()
    {
        if (Me is { } me && me.GetSwapHeroTimer() is null) Close();
    }

    void Close() => UIManager.Instance.CloseScreenById(id.name);
}
