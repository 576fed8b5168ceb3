using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A hero to come back as; round the present one the time runs out.</summary>
public sealed class SwapStarItemScript : LargeHeroCard
{
    /// <summary>The same hero told again must differ a little, or nobody notices.</summary>
    const float kSameAgain = 1.001f;

    [Field] Node TimerBg = null!;
    [Field] Image TimerFiller = null!;
    [Field] Label txtCoolDown = null!;

    IPlayerHero m_starData = null!;
    Func<bool>? mSlidesIn;
    bool isMycard;
    int mShownSecond;

    /// <summary>Base id of the hero that the room has for me.</summary>
    public static string? HeroInPlay => Me is { } me ? GameManager.GetInstance().GetHeroConfig(null, me)?.BaseId : null;

    static Actor? Me => GameManager.GetInstance().GameData.State.MyPlayer();

    /// <param name="slidesIn">Brings this card into the picture; false: it is there.</param>
    public void SetItemInfo(IPlayerHero hero, float size, Func<bool>? slidesIn = null)
    {
        mSlidesIn = slidesIn;
        (m_starData, isMycard) = (hero, hero.BaseId == HeroInPlay);
        m_selectSprite.Active = TimerBg.Active = isMycard;
        SetScale(isMycard ? m_selectedScale * size : size);
        ShowWho(hero);
    }

    public void SetScale(float scale) => Node.Scale = new(scale);

    protected override void OnCreated() => m_btn.Init("", AudioClipHandler.ClickDefault, OnItemTapped);

    protected override void OnFrame()
    {
        if (!isMycard || Me is not { } me || me.IsSpectator()) return;
        var timer = me.GetSwapHeroTimer();
        int second = (timer?.TimeLeft ?? 0) / 1000 + 1;
        if (second != mShownSecond) txtCoolDown.Text = $"{mShownSecond = second}s";
        TimerFiller.Fill = timer is { TimeFull: > 0 } ? (float)timer.TimeLeft / timer.TimeFull : 0;
        if (timer is { TimeLeft: > 0 }) return;
        isMycard = false;
        AutoSelect();
    }

    void AutoSelect() => Choose(kSameAgain);

    void OnItemTapped()
    {
        if (!isMycard && mSlidesIn?.Invoke() != true) Choose(1);
    }

    /// <summary>The room hears it and sends me back as that hero.</summary>
    void Choose(float speedTimes)
    {
        if (Me is { } me)
        {
            var chosen = m_starData.ToHero();
            chosen.speed *= speedTimes;
            me.SetHeroData(chosen);
            CTFComponentUpdate(chosen.health);
        }
        UIManager.Instance.CloseScreenById(ScreenId.SwapStarScreenId.name);
    }

    static void CTFComponentUpdate(int health) => Me.SetPlayerHealth(new PlayerHealth { health = health }, Me.IsBot());
}
