namespace Client;

/// <summary>Moves a thing back and forth without end.</summary>
public sealed class AnimatingScript : Component
{
    const float kWay = 100;

    [Field] Node animatingObjet = null!;
    [Field] float time = 1;

    protected override void OnFirstFrame() => Animate();

    public void Animate()
    {
        animatingObjet.Position = default;
        animatingObjet.MoveTo(kWay, kWay, time).With(Ease.Linear).Loop(-1, LoopKind.Back);
    }
}
