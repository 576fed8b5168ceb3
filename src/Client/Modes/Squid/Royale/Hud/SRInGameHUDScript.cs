/*
 * Keeps the HUD in step with the room by polling it in each frame and redrawing numbers only when
 * they change. OnFrame passes the room to ShowTime, ShowCounts and ShowPlaces, which compare it
 * with the mShown fields to decide on new texts, pops and ticks. Ping and the notice about a
 * player who left come from game events instead, between OnEnabled and OnDisabled.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The HUD of a round, e.g. with the time left and the number of players who are still in.</summary>
public sealed class SRInGameHUDScript : Component
{
    const float kHurryTime = 30, kShakeAngle = 4.5f, kShakeSpeed = 40, kPopScale = 1.3f, kPopTime = 0.3f;
    const int kTickSeconds = 5;

    [Field] Node mTimerContainer = null!, mClock = null!, mPumbleCountBg = null!, mWatchers = null!, mPlaces = null!;
    [Field] Image imgTimerBgfiller = null!;
    [Field] Label txtTimer = null!, txtAlivePumble = null!, txtDeadPumble = null!, mPlacesLeft = null!, m_numberOfSpectatorCnt = null!;
    [Field] Label mPingText = null!, leftText = null!;
    [Field] Button mSettings = null!;

    /// <summary>The numbers that are shown; -1 before the first time.</summary>
    int mShownAlive = -1, mShownDead = -1, mShownSecond = -1, mShownPlaces = -1;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated() => mSettings.Tapped += () => QZPopUpManager.Instance?.ShowSettingsInMatch();

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnGameEvent;
        // Shows the rate known so far, until the next measurement arrives as an event.
        ShowPing(Game.SFS.GetPingRate());
    }

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    protected override void OnFrame()
    {
        // Without a room, the HUD keeps its last state.
        if (Game.GameData.Game is not { } room) return;
        // On the island, players who fail stay in the match, so there is nothing to count.
        mPumbleCountBg.Active = Game.GameData.Mode != GameMode.SQUID_ISLAND;
        mWatchers.Active = room.SpectatorCount > 0;
        m_numberOfSpectatorCnt.Text = room.SpectatorCount.ToString(CultureInfo.InvariantCulture);
        ShowTime(room);
        ShowCounts(room);
        ShowPlaces(room);
    }

    /// <summary>Shows how many places are left, in rounds that only a limited number of players can pass.</summary>
    void ShowPlaces(Game room)
    {
        // Null hides the display, both outside a running round and in rounds without a limit.
        int? left = room.GameStatus == GameStatus.IN_PROGRESS ? SquidRound.PlacesLeft : null;
        mPlaces.Active = left is not null;
        if (left is not { } places || places == mShownPlaces) return;
        // Pops only when places get fewer. The first number never pops, since no count of places
        // is below the initial -1.
        if (places < mShownPlaces)
        {
            mPlaces.Scale = new(kPopScale);
            mPlaces.ScaleTo(1, 1, kPopTime);
        }
        mShownPlaces = places;
        mPlacesLeft.Text = ScriptLocalization.Format("PLACES_LEFT", places);
    }

    void ShowTime(Game room)
    {
        // Rounds with a clock of their own hide this one, and its ticking stops with it.
        mTimerContainer.Active = room.GameStatus == GameStatus.IN_PROGRESS && SquidRound.Current is not { HasOwnClock: true };
        if (!mTimerContainer.Active) return;
        float left = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0;
        float duration = room.TimeLeftStartForTimerType(TimerType.STATUS_CHANGE_IN) ?? 1;
        // The share of time used up: with 15 of 60 seconds left, 1 - 15 / 60 = 0.75. At zero the
        // filler keeps its last value.
        if (left > 0) imgTimerBgfiller.Fill = 1 - left / duration;
        // Swings up to 4.5 degrees to either side during the last 30 seconds.
        if (left <= kHurryTime) mClock.Angle = (float)Math.Sin(Clock.Now * kShakeSpeed) * kShakeAngle;
        // Everything below runs once per whole second, which also keeps the tick from sounding in
        // every frame.
        if ((int)left == mShownSecond) return;
        mShownSecond = (int)left;
        // With 75.9 seconds left, the second is 75 and the text "01 : 15".
        txtTimer.Text = string.Create(CultureInfo.InvariantCulture, $"{mShownSecond / 60:00} : {mShownSecond % 60:00}");
        txtTimer.Color = left <= kHurryTime ? SquidColors.Late : SquidColors.Calm;
        // Ticks at 5, 4, 3, 2 and 1, but not at 0.
        if (mShownSecond is > 0 and <= kTickSeconds)
            QZ_SoundManager.Instance.PlayAudioClip(Content.Get<Sound>("Count_Tick"), shouldUseSecondAudioSource: true);
    }

    static int CountAlive(Game room)
    {
        // In the tug of war, all participants count as alive until the round is decided.
        bool isUndecidedForAll = room.GameStatus == GameStatus.IN_PROGRESS && SquidRound.Current is { EndsForAllAtOnce: true };
        int alive = 0;
        foreach (var player in room.PlayersInclGameEnd ?? [])
        {
            if (player.IsSpectator) continue;
            // While such a round is undecided, players who aren't alive count too, except those
            // already marked as eliminated.
            bool isInRound = isUndecidedForAll && !player.IsEliminatedFromLastGame;
            if (player.IsAlive || isInRound) alive++;
        }
        return alive;
    }

    void ShowCounts(Game room)
    {
        int alive = CountAlive(room);
        // Derived from the total, so both numbers add up to SRPeople.CountOf.
        int dead = SRPeople.CountOf(room) - alive;
        if (alive == mShownAlive && dead == mShownDead) return;
        // No pop the first time, when mShownDead is still -1.
        if (mShownDead >= 0 && dead != mShownDead)
        {
            txtDeadPumble.Node.Scale = new(kPopScale);
            txtDeadPumble.Node.ScaleTo(1, 1, kPopTime);
        }
        mShownAlive = alive;
        mShownDead = dead;
        txtAlivePumble.Text = alive.ToString(CultureInfo.InvariantCulture);
        txtDeadPumble.Text = dead.ToString(CultureInfo.InvariantCulture);
    }

    void ShowPing(int latency) => mPingText.Text = string.Create(CultureInfo.InvariantCulture, $"{latency} ms");

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is LatencyMearsuredEvent measured) ShowPing(measured.Latency);
        if (gameEvent is not PlayerLeftEvent left) return;
        // Spectators and players already eliminated leave without a notice, as does anyone not
        // found in the room.
        if (Game.GameData.Game?.FindPlayer(left.Id) is { IsSpectator: false, IsEliminatedFromLastGame: false } player)
            QZ_UtilityClass.SetPlayerLeftFadeOutText(leftText, player.Avatar?.DisplayName ?? "");
    }
}
