/*
 * Each frame, turns the direction from the centre of the eyes to the pointer into one offset that
 * all pupils share, while a repeating schedule handles the blinking.
 */
namespace Quorrels.UI;

/// <summary>A pair of eyes in a crate, which follow the pointer and blink.</summary>
public sealed class CrateDweller : Component
{
    const float kBlinkInterval = 3, kBlinkTime = 0.09f, kPupilOffset = 7;

    [Field] List<Node> mPupils = [];

    protected override void OnCreated() => Schedule(() => Node.ScaleTo(1, 0.1f, kBlinkTime).Loop(times: 2, LoopKind.Back), after: 0, every: kBlinkInterval);

    protected override void OnFrame()
    {
        var eyes = Rect.Box;
        var centre = new Vector2(eyes.X + eyes.Width / 2, eyes.Y + eyes.Height / 2);
        var direction = Pointer.Main.Position - centre;
        // A pointer 30 right and 40 up gives (0.6, 0.8) * 7 = (4.2, 5.6). Very close to the centre
        // the pupils rest, as a zero vector has no direction.
        var offset = direction.LengthSquared() > 1 ? Vector2.Normalize(direction) * kPupilOffset : Vector2.Zero;
        foreach (var pupil in mPupils) pupil.Position = offset;
    }
}
