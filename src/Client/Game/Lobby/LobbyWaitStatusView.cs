/*
 * Shows either an empty star or a countdown, as decided anew at each Init. TimeLeft reads the
 * remaining time from the room, StartTimer runs one tween over it, and Show draws each step. The
 * end of the tween and Reset both lead to ShowEmpty, which clears the star.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ.Game;
using static Client.QZ_UI_Screen_Strings;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Counts down to the match on the star in the middle of the floor.</summary>
public sealed class LobbyWaitStatusView : BaseLobbyView
{
    const float kGrowFrom = 0.6f, kGrowTime = 0.3f, kTickFrom = 1.35f, kTickTime = 0.25f;

    [Field] Label timerTxt = null!;
    [Field] Label mNumber = null!;
    [Field] Node timerContainer = null!;
    [Field] Image mRing = null!;
    [Field] Sound mTick = null!;

    /// <summary>Stands where a host has his START, and says what the others wait for.</summary>
    [Field] Node? mNotice;
    [Field] Label? mNoticeText;

    Tween? strTextTween;
    /// <summary>
    /// Number drawn last, so that Show animates and ticks once per second instead of at each tween
    /// step.
    /// </summary>
    int mShown;

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        bool isWaiting = lobbyViewState is LobbyViewState.None or LobbyViewState.WaitingForPlayer;
        ShowNotice(role, isWaiting);
        if (isWaiting)
        {
            ShowEmpty();
            return;
        }
        double left = TimeLeft();
        // A refresh while it counts only sets the clock right.
        if (left >= 1) StartTimer((float)left);
        else ShowEmpty();
    }

    public override void Reset() => ShowEmpty();

    void ShowNotice(LobbyRole role, bool isWaiting)
    {
        if (mNotice == null || mNoticeText == null) return;
        var game = GameManager.GetInstance();
        mNotice.Active = role == LobbyRole.JoinedPlayer;
        // While waiting, a private room that has not started waits for its host; a public or
        // started one waits for players.
        mNoticeText.Term = !isWaiting ? "READY_TO_GO" : game.IsPublic() || game.GameData.State.IsStarted() ? "WAITING_FOR_PLAYER" : "WAITING_FOR_HOST_REPLAY";
    }

    /// <summary>
    /// Follows the timer id in the room's status to the timer and turns milliseconds into seconds,
    /// so 4500 gives 4.5. Without a status, id or timer it returns 0, which Init treats as no
    /// countdown.
    /// </summary>
    static double TimeLeft()
    {
        Actor? game = GameManager.GetInstance().GameData.State.Game();
        return game.FindOne<Status>(Types.STATUS) is { TimerId: { } id } && game.FindOne<Acs.Timer>(Types.TIMER, id) is { } timer ? timer.TimeLeft / 1000.0 : 0;
    }

    void StartTimer(float startSeconds)
    {
        strTextTween?.Stop();
        // If the star is already counting, the entrance is skipped and mShown is kept, so a
        // refresh doesn't repeat the tick for the same number.
        if (!timerContainer.Active)
        {
            timerContainer.Active = true;
            timerContainer.Scale = new(kGrowFrom);
            timerContainer.ScaleTo(1, 1, kGrowTime).With(Ease.OutBack);
            mShown = 0;
        }
        timerTxt.Text = START_MATCH_COUNTER.ToUpperInvariant();
        // Rounded up to match the number: 4.2 seconds start at 5 with the ring 0.84 full.
        float full = MathF.Ceiling(startSeconds);
        strTextTween = Tween.Value(this, startSeconds, 0, startSeconds, left => Show(left, full)).With(Ease.Linear).OnEnd(ShowEmpty);
        Show(startSeconds, full);
    }

    void Show(float left, float full)
    {
        mRing.Fill = left / full;
        // Rounds up, so 2.3 shows 3, and stays at 1 when the tween reaches 0.
        int number = Math.Max(1, (int)MathF.Ceiling(left));
        if (number == mShown) return;
        mShown = number;
        mNumber.Text = number.ToString(CultureInfo.InvariantCulture);
        mNumber.Node.Scale = new(kTickFrom);
        mNumber.Node.ScaleTo(1, 1, kTickTime);
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(mTick, true, false);
    }

    void ShowEmpty()
    {
        strTextTween?.Stop();
        strTextTween = null;
        timerContainer.Active = false;
    }
}
