using Client;

namespace Quorrels.AI;

/// <summary>Is the point within a share of how far his bullets fly?</summary>
public sealed class ConditionalIsPointInWeaponRange : ConditionalAboutPlayer
{
    public SharedVariable<Vector2> pointToCheckFor = new();
    public float share = 1;

    protected override bool HoldsFor(PWInputController who) =>
        Vector2.Distance(who.Node.WorldPosition, pointToCheckFor.Value) < who.GetWeaponConfigurator()?.BulletRange * share;
}
