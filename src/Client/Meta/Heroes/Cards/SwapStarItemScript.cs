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
    Action<IPlayerHero, float>? mChosen;
    bool isMycard;

    public void SetItemInfo(IPlayerHero hero, bool isMine, Action<IPlayerHero, float> onChosen)
    {
        (m_starData, isMycard, mChosen) = (hero, isMine, onChosen);
        m_selectSprite.Active = TimerBg.Active = isMine;
        Node.Scale = new(isMine ? m_selectedScale : 1);
        ShowWho(hero);
        m_btn.Init("", AudioClipHandler.ClickDefault, OnItemTapped);
    }

    protected override void OnFrame()
    {
        if (!isMycard || GameManager.GetInstance().GameData.State.MyPlayer() is not { } me || me.IsSpectator()) return;
        var timer = me.GetSwapHeroTimer();
        float seconds = (timer?.TimeLeft ?? 0) / 1000f;
        txtCoolDown.Text = $"{(int)seconds + 1}s \n<size=23>{QZ_UI_Screen_Strings.COOLDOWN}</size>";
        TimerFiller.Fill = timer is { TimeFull: > 0 } ? (float)timer.TimeLeft / timer.TimeFull : 0;
        if (seconds > 0) return;
        isMycard = false;
        AutoSelect();
    }

    void AutoSelect() => mChosen?.Invoke(m_starData, kSameAgain);

    void OnItemTapped()
    {
        if (!isMycard) mChosen?.Invoke(m_starData, 1);
    }
}
