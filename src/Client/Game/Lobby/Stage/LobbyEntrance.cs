using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>The stage is set: boards drop from the valance, the columns slide in from the wings.</summary>
public sealed class LobbyEntrance : Component
{
    const float kBefore = 0.15f, kDrop = 0.35f, kBoardEvery = 0.08f, kColumns = 0.3f, kSlide = 0.3f, kColumnEvery = 0.06f;
    const float kAbove = 320, kAside = 520, kSway = 1.6f;

    const string kOpening = "Screen_Transistion";

    [Field] List<Node> mBoards = [];
    [Field] List<Node> mRight = [];
    [Field] List<Node> mLeft = [];

    protected override void OnFirstFrame() => Run(Enter());

    IEnumerator Enter()
    {
        yield return Wait.Until(() => LobbyLoader.GetInstance() is not { IsShowingLoading: true });
        QZ_SoundManager.Instance.PlayAudioClip(kOpening);
        for (var i = 0; i < mBoards.Count; i++) Drop(mBoards[i], kBefore + i * kBoardEvery);
        for (var i = 0; i < mRight.Count; i++) Slide(mRight[i], kAside, kColumns + i * kColumnEvery);
        foreach (var column in mLeft) Slide(column, -kAside, kColumns);
    }

    static void Drop(Node board, float after)
    {
        var place = board.Position;
        board.Position = place + new Vector2(0, kAbove);
        board.MoveTo(null, place.Y, kDrop).After(after).With(Ease.OutBack)
            .OnEnd(() => Tween.Row(board.TurnTo(kSway, 0.12f), board.TurnTo(-kSway / 2, 0.16f), board.TurnTo(0, 0.14f)));
    }

    static void Slide(Node column, float from, float after)
    {
        var place = column.Position;
        column.Position = place + new Vector2(from, 0);
        column.MoveTo(place.X, null, kSlide).After(after).With(Ease.OutBack);
    }
}
