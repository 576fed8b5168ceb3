namespace Client;

/// <summary>An arrow whose colour changes between red and orange.</summary>
public sealed class ArrowColor : Component
{
    const float kTime = 0.3f;
    static readonly Color red = new(1, 0, 0), orange = new(1, 150 / 255f, 0.05f);

    protected override void OnFirstFrame()
    {
        if (Node.Get<Image>() is { } arrow) Glow(arrow);
    }

    public static void Glow(Image arrow) => Tween.Row(arrow.TintTo(red, kTime), arrow.TintTo(orange, kTime)).Loop(times: -1);
}
