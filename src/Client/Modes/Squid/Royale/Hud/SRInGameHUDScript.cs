using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The alarm clock of the round, and how many are in and out.</summary>
public sealed class SRInGameHUDScript : Component
{
    const float kHurry = 30, kRattle = 9, kPop = 1.3f;
    const int kTicks = 5;

    [Field] Node mTimerContainer = null!, mClock = null!, mPumbleCountBg = null!, mWatchers = null!, mPlaces = null!;
    [Field] Image imgTimerBgfiller = null!;
    [Field] Label txtTimer = null!, txtAlivePumble = null!, txtDeadPumble = null!, mPlacesLeft = null!, m_numberOfSpectatorCnt = null!;
    [Field] Label mPingText = null!, leftText = null!;
    [Field] Button mSettings = null!;

    int mIn = -1, mOut = -1, mSecond = -1, mLeft = -1;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated() => mSettings.Tapped += () => QZPopUpManager.Instance?.ShowSettingsInMatch();

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnGameEvent;
        ShowPing(Game.SFS.GetPingRate());
    }

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    protected override void OnFrame()
    {
        if (Game.GameData.Game is not { } room) return;
        mPumbleCountBg.Active = Game.GameData.Mode != GameMode.SQUID_ISLAND;
        mWatchers.Active = room.SpectatorCount > 0;
        m_numberOfSpectatorCnt.Text = room.SpectatorCount.ToString(CultureInfo.InvariantCulture);
        ShowTime(room);
        ShowCounts(room);
        ShowPlaces(room);
    }

    /// <summary>Where the first are enough, it is not the clock that I must beat.</summary>
    void ShowPlaces(Game room)
    {
        int? left = room.GameStatus == GameStatus.IN_PROGRESS ? SquidRound.PlacesLeft : null;
        mPlaces.Active = left is not null;
        if (left is not { } places || places == mLeft) return;
        if (places < mLeft)
        {
            mPlaces.Scale = new(kPop);
            mPlaces.ScaleTo(1, 1, 0.3f);
        }
        mLeft = places;
        mPlacesLeft.Text = ScriptLocalization.Format("PLACES_LEFT", places);
    }

    void ShowTime(Game room)
    {
        mTimerContainer.Active = room.GameStatus == GameStatus.IN_PROGRESS && SquidRound.Current is not { HasOwnClock: true };
        if (!mTimerContainer.Active) return;
        float left = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0, start = room.TimeLeftStartForTimerType(TimerType.STATUS_CHANGE_IN) ?? 1;
        if (left > 0) imgTimerBgfiller.Fill = 1 - left / start;
        if (left <= kHurry) mClock.Angle = (float)Math.Sin(Clock.Now * 40) * kRattle * 0.5f;
        if ((int)left == mSecond) return;
        mSecond = (int)left;
        txtTimer.Text = string.Create(CultureInfo.InvariantCulture, $"{mSecond / 60:00} : {mSecond % 60:00}");
        txtTimer.Color = left <= kHurry ? SquidColors.Late : SquidColors.Calm;
        if (mSecond is > 0 and <= kTicks)
            QZ_SoundManager.Instance.PlayAudioClip(Content.Get<Sound>("Count_Tick"), shouldUseSecondAudioSource: true);
    }

    void ShowCounts(Game room)
    {
        int alive = 0;
        foreach (var player in room.PlayersInclGameEnd ?? [])
        {
            if (player.IsSpectator) continue;
            // Who hangs on the rope is in until it is decided.
            bool isIn = player.IsAlive
                || (room.GameStatus == GameStatus.IN_PROGRESS && SquidRound.Current is { EndsForAllAtOnce: true } && !player.IsEliminatedFromLastGame);
            if (isIn) alive++;
        }
        int dead = SRPeople.CountOf(room) - alive;
        if (alive == mIn && dead == mOut) return;
        if (mOut >= 0 && dead != mOut)
        {
            txtDeadPumble.Node.Scale = new(kPop);
            txtDeadPumble.Node.ScaleTo(1, 1, 0.3f);
        }
        (mIn, mOut) = (alive, dead);
        txtAlivePumble.Text = alive.ToString(CultureInfo.InvariantCulture);
        txtDeadPumble.Text = dead.ToString(CultureInfo.InvariantCulture);
    }

    void ShowPing(int latency) => mPingText.Text = string.Create(CultureInfo.InvariantCulture, $"{latency} ms");

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is LatencyMearsuredEvent measured) ShowPing(measured.Latency);
        else if (told is PlayerLeftEvent left && Game.GameData.Game?.FindPlayer(left.Id) is { IsSpectator: false, IsEliminatedFromLastGame: false } gone)
            QZ_UtilityClass.SetPlayerLeftFadeOutText(leftText, gone.Avatar?.DisplayName ?? "");
    }
}
