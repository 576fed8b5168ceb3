using System.Collections;

namespace Client;

/// <summary>Shows the points for a toy, which rise from the place where the toy was knocked out.</summary>
public sealed class ZombieScorePopup : Component
{
    [Field] Label text = null!;
    /// <summary>The points. A minus sign is ignored.</summary>
    [Field] public int numberToShow = 10;
    [Field] float moveSpeed = 1.6f;

    protected override void OnEnabled()
    {
        text.Text = $"+{Math.Abs(numberToShow)}";
        Run(Rise());
    }

    IEnumerator Rise()
    {
        text.Node.Position = Vector2.Zero;
        for (float t = 0; t < 1; t += Clock.Delta)
        {
            // Fades in during the first quarter of a second.
            text.Alpha = Math.Min(1, t * 4);
            text.Node.Position += new Vector2(0, moveSpeed * Clock.Delta);
            yield return null;
        }
        if (Node.Get<Poolable>() is { } pooled) pooled.GiveBack();
        else Node.Active = false;
    }
}
