namespace Quorrels.UI;

/// <summary>Somebody lives in the crate: he follows the pointer with his eyes, and blinks.</summary>
public sealed class CrateDweller : Component
{
    const float kBlinkEvery = 3, kBlinkTime = 0.09f, kLook = 7;

    [Field] List<Node> mPupils = [];

    protected override void OnCreated() => Schedule(() => Node.ScaleTo(1, 0.1f, kBlinkTime).Loop(2, LoopKind.Back), 0, kBlinkEvery);

    protected override void OnFrame()
    {
        var eyes = Rect.Box;
        var way = Pointer.Main.Position - new Vector2(eyes.X + eyes.Width / 2, eyes.Y + eyes.Height / 2);
        var look = way.LengthSquared() > 1 ? Vector2.Normalize(way) * kLook : Vector2.Zero;
        foreach (var pupil in mPupils) pupil.Position = look;
    }
}
