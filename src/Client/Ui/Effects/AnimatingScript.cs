/*
 * On the first frame the node is put at its origin, then swings between there and (100, 100), each
 * way lasting as long as the time field says.
 */
namespace Client;

/// <summary>Moves a node back and forth endlessly.</summary>
public sealed class AnimatingScript : Component
{
    const float kDistance = 100;

    [Field] Node animatingObjet = null!;
    [Field] float time = 1;

    protected override void OnFirstFrame() => Animate();

    public void Animate()
    {
        animatingObjet.Position = default;
        animatingObjet.MoveTo(kDistance, kDistance, time).With(Ease.Linear).Loop(times: -1, LoopKind.Back);
    }
}
