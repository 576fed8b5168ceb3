/*
 * Fades in the end screen of a match, then reveals the winners and finally has the caller show the
 * header. InitializeMMHSGameEnd picks one of two panels and hides all places, and the reveal
 * starts when the fade ends. Devils are all started at once, while pumbles follow one another in a
 * coroutine. In both cases the callback of the last place shown leads on to the finale, flames or
 * confetti, which invokes the stored header action.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The winners of murder mystery or hide-and-seek: pumbles with balloons, or devils in front of cardboard flames.</summary>
public sealed class QZMMHSGameEndScreen : Component
{
    const float kFadeInTime = 0.5f, kBalloonDelay = 0.5f, kBalloonTime = 3, kFireTime = 0.5f, kFlickerTime = 0.9f, kNextPlayerDelay = 0.08f;

    static readonly string[] pumbleWinAnim = ["wave_hand", "human_victory"];
    static readonly string[] mPrisionModesPumbleWinAnim = ["robber_win1", "robber_win2", "robber_win3", "robber_win4", "robber_win5"];

    [Field] FadeGroup mGameEndScreenCG = null!;
    [Field] Node mMansionBg = null!, mPrisonBg = null!;
    [Field] Node mImpostersPanel = null!, CrewmatesPanel = null!;
    [Field] List<QZ_ImposterReveal> mImposters = [], CrewmatesList = [];
    [Field] Node mBallonHolder = null!;
    [Field] Node mConfettiParticles = null!;
    [Field] FadeGroup mFireHolderCG = null!;
    [Field] Node mFlames = null!;

    Action? mShowHeaderDetails;

    static GameData Data => GameManager.GetInstance().GameData;

    public void InitializeMMHSGameEnd(GameMap map, bool didImposterWin, List<Player> winningPlayers, Action showHeaderDetails)
    {
        mShowHeaderDetails = showHeaderDetails;
        SetBgImage(map);
        mImpostersPanel.Active = didImposterWin;
        CrewmatesPanel.Active = !didImposterWin;
        mConfettiParticles.Active = false;
        mGameEndScreenCG.Alpha = mFireHolderCG.Alpha = 0;
        // Places are switched off up front because the reveals touch only as many as there are
        // winners; the rest stay hidden.
        foreach (var place in mImposters.Concat(CrewmatesList)) place.Node.Active = false;
        mGameEndScreenCG.FadeTo(1, kFadeInTime).OnEnd(() =>
        {
            if (didImposterWin) RevealImpostersOfTheMatch(winningPlayers);
            else Run(PlayCrewmatesAnimation(winningPlayers));
        });
    }

    void SetBgImage(GameMap map)
    {
        mMansionBg.Active = map != GameMap.PRISON;
        mPrisonBg.Active = map == GameMap.PRISON;
    }

    void RevealImpostersOfTheMatch(List<Player> devils)
    {
        int shown = Math.Min(devils.Count, mImposters.Count);
        // Drawn once before the loop, so all devils get the same number.
        int variation = App.Random.Next(1, 4);
        // Without a devil no place would call back, so the header is requested here and the flames
        // stay transparent.
        if (shown == 0) mShowHeaderDetails?.Invoke();
        for (int place = 0; place < shown; place++)
        {
            // Only the last place carries the callback. A second RaiseFire during the slide would
            // take a half-risen position for the final one.
            Action? whenLastIsShown = place == shown - 1 ? RaiseFire : null;
            if (Data.Mode == GameMode.HIDE_N_SEEK) mImposters[place].ShowImposterWinAnimInHideAndSeek(devils[place], place, variation, whenLastIsShown);
            else mImposters[place].ShowImposterInGameEndScreenOriginalMode(devils[place], whenLastIsShown);
        }
    }

    /// <summary>Raises the flames and makes them flicker, then shows the header.</summary>
    void RaiseFire()
    {
        // The resting position must be read before the flames are moved. At Y 100 and a height of
        // 300, they start at -200 and rise back to 100.
        var endPosition = mFlames.Rect!.Position;
        mFlames.Rect.Position = endPosition with { Y = endPosition.Y - mFlames.Rect.Size.Y };
        mFlames.Rect.SlideTo(x: null, endPosition.Y, kFireTime).With(Ease.OutBack);
        mFlames.Angle = -2;
        mFlames.TurnTo(2, kFlickerTime).With(Ease.InOutSine).Loop(times: -1, LoopKind.Back);
        mFireHolderCG.FadeTo(1, kFireTime).OnEnd(() => mShowHeaderDetails?.Invoke());
    }

    IEnumerator PlayCrewmatesAnimation(List<Player> players)
    {
        // Runs beside the loop below, so the balloons don't wait for the players.
        Schedule(MoveBallonsUp, kBalloonDelay);
        string[] starts = Data.Map == GameMap.PRISON ? mPrisionModesPumbleWinAnim : pumbleWinAnim;
        string start = starts[App.Random.Next(starts.Length)];
        // Only robber_win2 has a loop of its own.
        string end = start == "robber_win2" ? "robber_win_loop" : "idle_victory";
        int shown = Math.Min(players.Count, CrewmatesList.Count);
        // The local player comes first, then the survivors.
        var inOrder = players.OrderByDescending(player => player.IsMe).ThenBy(player => player.IsDead || player.IsCaptured);
        // Sorting comes before the cut, so with too few places the dead or captured are dropped
        // first. With 10 winners and 8 places, the last two in this order are left out.
        foreach (var (place, player) in inOrder.Take(shown).Index())
        {
            Action? whenLastIsShown = place == shown - 1 ? Celebrate : null;
            CrewmatesList[place].ShowHumanWinAnim(player, start, end, whenLastIsShown, shouldShowName: true);
            yield return Wait.Seconds(kNextPlayerDelay);
        }
        // With no winners the loop never hands out the callback, so the finale is started here.
        if (shown == 0) Celebrate();
    }

    void Celebrate()
    {
        ShowConfettieParticleEffect();
        mShowHeaderDetails?.Invoke();
    }

    void ShowConfettieParticleEffect() => mConfettiParticles.Active = true;

    /// <summary>Moves the balloons below the screen, and lets them rise back to their place.</summary>
    void MoveBallonsUp()
    {
        var endPosition = mBallonHolder.Rect!.Position;
        // Starts one screen height lower, whatever the screen's size.
        mBallonHolder.Rect.Position = endPosition with { Y = endPosition.Y - Screen.Size.Y };
        mBallonHolder.Rect.SlideTo(x: null, endPosition.Y, kBalloonTime).With(Ease.OutSine);
    }
}
