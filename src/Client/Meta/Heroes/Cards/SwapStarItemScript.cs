using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Card of a hero that a knocked-out player can respawn as. The card of the current hero shows the time left to choose.</summary>
public sealed class SwapStarItemScript : LargeHeroCard
{
    /// <summary>
    /// Factor for the speed in the message that keeps the current hero when the time is up. It distinguishes this message from that of a player who closes the
    /// screen. The server treats both alike, since it only reads the hero's id.
    /// </summary>
    const float kSameHeroSpeedFactor = 1.001f;

    [Field] Node TimerBg = null!;
    [Field] Image TimerFiller = null!;
    [Field] Label txtCoolDown = null!;

    IPlayerHero m_starData = null!;
    Func<bool>? mScrollIntoView;
    bool isMycard;

    /// <summary>True once the countdown on the card of the current hero has ended, which selects that hero.</summary>
    bool mIsTimeUp;
    int mShownSecond;

    /// <summary>Base id of the hero that the local player has in the room.</summary>
    public static string? HeroInPlay => Me is { } me ? GameManager.GetInstance().GetHeroConfig(player: null, me)?.BaseId : null;

    static Actor? Me => GameManager.GetInstance().GameData.State.MyPlayer();

    /// <param name="scrollIntoView">Scrolls the card into view if necessary. Returns false if it is in view already, so that a tap selects the hero.</param>
    public void SetItemInfo(IPlayerHero hero, float scale, Func<bool>? scrollIntoView = null)
    {
        mScrollIntoView = scrollIntoView;
        m_starData = hero;
        isMycard = hero.BaseId == HeroInPlay;
        mIsTimeUp = false;
        m_selectSprite.Active = TimerBg.Active = isMycard;
        SetScale(isMycard ? m_selectedScale * scale : scale);
        ShowHero(hero);
    }

    public void SetScale(float scale) => Node.Scale = new(scale);

    protected override void OnCreated() => m_btn.Init(text: "", AudioClipHandler.ClickDefault, OnItemTapped);

    protected override void OnFrame()
    {
        if (!isMycard || mIsTimeUp || Me is not { } me || me.IsSpectator()) return;
        var timer = me.GetSwapHeroTimer();
        // Counts down to 1, not to 0.
        int second = (timer?.TimeLeft ?? 0) / 1000 + 1;
        if (second != mShownSecond)
        {
            mShownSecond = second;
            txtCoolDown.Text = $"{second}s";
        }
        TimerFiller.Fill = timer is { TimeFull: > 0 } ? (float)timer.TimeLeft / timer.TimeFull : 0;
        if (timer is { TimeLeft: > 0 }) return;
        mIsTimeUp = true;
        AutoSelect();
    }

    /// <summary>Keeps the current hero, since the player has chosen no other in time.</summary>
    void AutoSelect()
    {
        var current = m_starData.ToHero();
        current.speed *= kSameHeroSpeedFactor;
        Choose(current);
    }

    void OnItemTapped()
    {
        // The card of the current hero ignores taps. The player keeps that hero by going back, or by waiting until the time is up.
        if (isMycard && !mIsTimeUp) return;
        bool hasScrolled = mScrollIntoView?.Invoke() == true;
        if (!hasScrolled) Choose(m_starData.ToHero());
    }

    /// <summary>Sends the chosen hero to the room, and closes the screen. The player respawns as that hero.</summary>
    static void Choose(Hero chosen)
    {
        if (Me is { } me)
        {
            me.SetHeroData(chosen);
            CTFComponentUpdate(chosen.health);
        }
        UIManager.Instance.CloseScreenById(ScreenId.SwapStarScreenId.name);
    }

    /// <summary>Sends the health of the chosen hero to the room.</summary>
    static void CTFComponentUpdate(int health) => Me.SetPlayerHealth(new PlayerHealth { health = health }, Me.IsBot());
}
