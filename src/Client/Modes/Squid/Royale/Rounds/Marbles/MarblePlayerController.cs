using Protocol.Rooms;

namespace Client;

/// <summary>One of the two who play against each other, as they stand on the ground of the marbles.</summary>
public sealed class MarblePlayerController : Component
{
    const int kNameLength = 12;
    const float kEmoteTime = 2;

    [Field] Skeleton HumanAnim = null!;
    [Field] Label nameLabel = null!;
    [Field] Node mHead = null!;
    [Field] PlayerEmoteController m_playerEmote = null!;
    /// <summary>The colour of his marble.</summary>
    [Field] string mColor = "";

    Tween? flickerTween;

    public Player? Player { get; private set; }

    public void Initplayer(Player player)
    {
        Player = player;
        HumanAnim.WearPlain(player);
        nameLabel.Text = ClassicLooks.NameOf(player, kNameLength);
        nameLabel.Color = player.IsMe ? SquidColors.Mine : Color.White;
        Stand();
    }

    protected override void OnLateFrame() => mHead.Position = new(0, HumanAnim.Top * HumanAnim.Node.Scale.Y);

    public void Stand()
    {
        HumanAnim.ScaleX = -1;
        HumanAnim.Play(0, $"marble_idle_{mColor}", true);
    }

    public void Throw(Action released)
    {
        var clip = HumanAnim.Play(0, $"marble_throw_{mColor}", false);
        clip.Completed += Stand;
        Schedule(released, 0.4f);
    }

    public void ShowEmote(AnimationData emote) =>
        m_playerEmote.ShowEmote($"{emote.ReactionEmojiId}", emote.PumbleType, kEmoteTime, ClassicFigure.ColorOf(Player));

    public void RedrawConnectionStatus() => flickerTween = HumanAnim.ShowLine(Player, flickerTween);

    public void Celebrate(bool hasWon) => HumanAnim.Play(0, hasWon ? "cop_win" : "report", true);

    /// <param name="time">0: he is there already.</param>
    public void WalkTo(Vector2 to, float time)
    {
        Tween.StopAll(Node);
        if (time <= 0 || Vector2.Distance(to, Node.WorldPosition) < 0.1f)
        {
            Node.WorldPosition = to;
            Stand();
            return;
        }
        HumanAnim.ScaleX = to.X > Node.WorldPosition.X ? -1 : 1;
        HumanAnim.Play(0, "squid_walk1", true);
        Node.FlyTo(to.X, to.Y, time).With(Ease.Linear).OnEnd(Stand);
    }
}
