using System.Collections;

namespace Client;

/// <summary>The message that a member of the squad is eliminated. It slides in at the edge of the screen, and out again after a while.</summary>
public sealed class SquadEliminatedUpdates : Component
{
    const float kSlideTime = 0.4f, Lifetime = 3;

    [Field] Label mPlayerName = null!;
    [Field] Image mIcon = null!;

    /// <param name="callback">Called when the message has slid out.</param>
    public void Initialize(string message, Sprite? squadIcon, Action callback)
    {
        mPlayerName.Text = message;
        mIcon.Sprite = squadIcon;
        Run(SlideInAndOut(callback));
    }

    IEnumerator SlideInAndOut(Action callback)
    {
        float x = Rect.Position.X, away = -Rect.Size.X;
        Rect.Position = Rect.Position with { X = away };
        yield return Rect.SlideTo(x, y: null, kSlideTime);
        yield return Wait.Seconds(Lifetime);
        yield return Rect.SlideTo(away, y: null, kSlideTime);
        callback();
        Node.Destroy();
    }
}
