using System.Collections;

namespace Client;

/// <summary>A hand that shows how to choose a tile: it moves from the player's seat to a tile.</summary>
public sealed class DragLesson : Component
{
    const float kWaitTime = 0.5f, kMoveTime = 2, kStayTime = 0.5f;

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
        yield return Wait.Seconds(kWaitTime);
        mHand.Active = true;
        yield return Wait.Seconds(kWaitTime);
        yield return mHand.FlyTo(to.X, to.Y, kMoveTime);
        yield return Wait.Seconds(kStayTime);
        mHand.Active = false;
    }
}
