using System.Collections;

namespace Client;

/// <summary>One line that slides in at the edge, stays for a moment and slides away.</summary>
public sealed class SquadEliminatedUpdates : Component
{
    const float kSlide = 0.4f, Lifetime = 3;

    [Field] Label mPlayerName = null!;
    [Field] Image mIcon = null!;

    /// <param name="callback">It is gone.</param>
    public void Initialize(string playerName, Sprite? squad, Action callback)
    {
        mPlayerName.Text = playerName;
        mIcon.Sprite = squad;
        Run(Pass(callback));
    }

    IEnumerator Pass(Action callback)
    {
        float x = Rect.Position.X, away = -Rect.Size.X;
        Rect.Position = Rect.Position with { X = away };
        yield return Rect.SlideTo(x, null, kSlide);
        yield return Wait.Seconds(Lifetime);
        yield return Rect.SlideTo(away, null, kSlide);
        callback();
        Node.Destroy();
    }
}
