/*
 * Waits until no loading screen shows, then shifts each listed panel away from its current
 * position at once and lets a delayed tween bring it back there, so the layout decides where
 * everything ends up.
 */
using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Opening animation of the lobby: some panels drop in from the top, the others slide in from the sides.</summary>
public sealed class LobbyEntrance : Component
{
    const float kDropDelay = 0.15f, kDropTime = 0.35f, kDropInterval = 0.08f, kSlideDelay = 0.3f, kSlideTime = 0.3f, kSlideInterval = 0.06f;
    const float kDropHeight = 320, kSlideDistance = 520, kSwayAngle = 1.6f;

    const string kOpeningSound = "Screen_Transistion";

    [Field] List<Node> mBoards = [];
    [Field] List<Node> mRight = [];
    [Field] List<Node> mLeft = [];

    protected override void OnFirstFrame() => Run(Enter());

    IEnumerator Enter()
    {
        // Without a loader the pattern holds too, so the animation then starts without waiting.
        yield return Wait.Until(() => LobbyLoader.GetInstance() is not { IsShowingLoading: true });
        QZ_SoundManager.Instance.PlayAudioClip(kOpeningSound);
        // Boards fall one after another: the third, with i = 2, waits 0.15 + 2 * 0.08 = 0.31
        // seconds.
        for (var i = 0; i < mBoards.Count; i++) Drop(mBoards[i], kDropDelay + i * kDropInterval);
        for (var i = 0; i < mRight.Count; i++) Slide(mRight[i], kSlideDistance, kSlideDelay + i * kSlideInterval);
        // These share one delay, so they move in together.
        foreach (var column in mLeft) Slide(column, -kSlideDistance, kSlideDelay);
    }

    static void Drop(Node board, float after)
    {
        var place = board.Position;
        board.Position = place + new Vector2(0, kDropHeight);
        board.MoveTo(x: null, place.Y, kDropTime).After(after).With(Ease.OutBack).OnEnd(() => Sway(board));
    }

    /// <summary>
    /// Turns to 1.6, then to -0.8, and must end at 0 to leave the board straight.
    /// </summary>
    static void Sway(Node board) => Tween.Row(board.TurnTo(kSwayAngle, 0.12f), board.TurnTo(-kSwayAngle / 2, 0.16f), board.TurnTo(0, 0.14f));

    static void Slide(Node column, float from, float after)
    {
        var place = column.Position;
        column.Position = place + new Vector2(from, 0);
        column.MoveTo(place.X, y: null, kSlideTime).After(after).With(Ease.OutBack);
    }
}
