/*
 * Dresses, names, poses and moves one duelist's figure. Initplayer must come first, since it sets
 * the Player that emotes and the connection display read, and ends in the idle pose. Throw and
 * WalkTo then change the pose through UpdatePlayerState, which remembers the current state, and
 * both lead back to idle by themselves.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A player's figure in a duel of marbles.</summary>
public sealed class MarblePlayerController : Component
{
    const int kNameLength = 12;
    const float kEmoteTime = 2, kReleaseDelay = 0.4f;

    [Field] Skeleton HumanAnim = null!;
    [Field] Label nameLabel = null!;
    [Field] Node mHead = null!;
    [Field] PlayerEmoteController m_playerEmote = null!;
    /// <summary>The states in which the player holds or throws a marble in their colour.</summary>
    [Field] PlayerState mIdle, mThrow;

    Tween? flickerTween;
    PlayerState pCurrPlayerState;

    public Player? Player { get; private set; }

    public void Initplayer(Player _player)
    {
        Player = _player;
        HumanAnim.WearPlain(_player);
        DisplayName(_player);
        Stand();
    }

    void DisplayName(Player player)
    {
        nameLabel.Text = ClassicLooks.NameOf(player, kNameLength);
        nameLabel.Color = player.IsMe ? SquidColors.Mine : Color.White;
    }

    protected override void OnLateFrame() => SetPlayerNamePos();

    /// <summary>
    /// Runs every late frame because the skeleton's top can move with its animation. A top of 200
    /// at a vertical scale of 0.5 gives a height of 100.
    /// </summary>
    void SetPlayerNamePos() => mHead.Position = new(0, HumanAnim.Top * HumanAnim.Node.Scale.Y);

    protected override void OnDestroyed() => flickerTween?.Stop();

    public void UpdatePlayerState(PlayerState inState)
    {
        // Asking for the current state again leaves its clip running instead of restarting it.
        if (inState == pCurrPlayerState) return;
        pCurrPlayerState = inState;
        if (inState == PlayerState.Walk)
        {
            HumanAnim.Play(track: 0, SquidClips.WalkAnimKey, loop: true);
            return;
        }
        var (clip, loop, _) = SquidClips.Of(inState);
        HumanAnim.Play(track: 0, clip, loop);
    }

    /// <summary>Stops the figure, and turns it to the right, towards the flag.</summary>
    void Stand()
    {
        HumanAnim.ScaleX = -1;
        UpdatePlayerState(mIdle);
    }

    /// <param name="callback">Called when the marble leaves the hand.</param>
    public void Throw(Action callback)
    {
        UpdatePlayerState(mThrow);
        // The queued idle clip bypasses UpdatePlayerState, so the state is set by hand when it
        // starts. Otherwise the next throw would look like a repeat and play nothing.
        HumanAnim.Queue(track: 0, SquidClips.Of(mIdle).Clip, loop: true).Started += () => pCurrPlayerState = mIdle;
        Schedule(callback, kReleaseDelay);
    }

    public void ShowEmote(AnimationData emote) =>
        m_playerEmote.ShowEmote($"{emote.ReactionEmojiId}", emote.PumbleType, kEmoteTime, ClassicFigure.ColorOf(Player));

    /// <summary>
    /// Keeps the returned tween for the next call and for OnDestroyed to stop.
    /// </summary>
    public void RedrawConnectionStatus() => flickerTween = HumanAnim.ShowConnection(Player, flickerTween);

    /// <param name="time">Seconds for the walk; 0 to put the figure there at once.</param>
    public void WalkTo(Vector2 to, float time)
    {
        // An earlier walk would otherwise keep pulling the node towards its old goal.
        Tween.StopAll(Node);
        if (time <= 0 || Vector2.Distance(to, Node.WorldPosition) < 0.1f)
        {
            Node.WorldPosition = to;
            Stand();
            return;
        }
        bool walksRight = to.X > Node.WorldPosition.X;
        // A scale of -1 faces right: walking from x = 100 to 40 gives 1, until Stand turns the
        // figure right again.
        HumanAnim.ScaleX = walksRight ? -1 : 1;
        UpdatePlayerState(PlayerState.Walk);
        Node.FlyTo(to.X, to.Y, time).With(Ease.Linear).OnEnd(Stand);
    }
}
