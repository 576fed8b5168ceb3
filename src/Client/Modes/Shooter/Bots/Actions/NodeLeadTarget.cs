using Client;

namespace Quorrels.AI;

/// <summary>Keeps a node where his bullet would meet somebody; the worse he aims, the less of that he foresees.</summary>
public sealed class NodeLeadTarget : TreeTask
{
    /// <summary>Who misses by so many degrees foresees nothing.</summary>
    const float kBlind = 20;

    public SharedPwInputController controller = new();
    public SharedPwInputController target = new();
    public SharedVariable<float> aimAngleRange = new();
    public SharedVariable<Node?> sharedTransform = new();

    public override TreeStatus OnUpdate()
    {
        if (target.Value is not { } enemy) return TreeStatus.Failure;
        var (from, to) = (Node.WorldPosition, enemy.Node.WorldPosition);
        float speed = controller.Value!.GetWeaponConfigurator()?.BulletSpeed ?? 0;
        sharedTransform.Value!.WorldPosition = Vector2.Lerp(to,
            LeadingAim.GetLeadingAim(to, from, enemy.Walking.Velocity, speed).bulletPredictionAimPoint, Math.Clamp(1 - aimAngleRange.Value / kBlind, 0, 1));
        return TreeStatus.Running;
    }
}
