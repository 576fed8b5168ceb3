using System.Collections;

namespace Client;

/// <summary>A hand that shows once how a tile is chosen: from my seat to the middle.</summary>
public sealed class DragLesson : Component
{
    const float kWaits = 0.5f, kMoves = 2, kStays = 0.5f;

    [Field] Node mHand = null!;

    protected override void OnCreated() => mHand.Active = false;

    public void Show(Vector2 from, Vector2 to)
    {
        Hide();
        Run(Drag(from, to));
    }

    public void Hide()
    {
        StopRoutines();
        Tween.StopAll(mHand);
        mHand.Active = false;
    }

    IEnumerator Drag(Vector2 from, Vector2 to)
    {
        mHand.WorldPosition = from;
        yield return Wait.Seconds(kWaits);
        mHand.Active = true;
        yield return Wait.Seconds(kWaits);
        yield return mHand.FlyTo(to.X, to.Y, kMoves);
        yield return Wait.Seconds(kStays);
        mHand.Active = false;
    }
}
