using Client;

namespace Quorrels.AI;

/// <summary>Keeps a node where the bot's bullet would meet the target. The worse the bot aims, the closer the node stays to the target itself.</summary>
public sealed class NodeLeadTarget : TreeTask
{
    /// <summary>A bot whose inaccuracy in degrees is at least this large doesn't aim ahead of its target at all.</summary>
    const float kNoLeadAngle = 20;

    public SharedPwInputController controller = new();
    public SharedPwInputController target = new();
    public SharedVariable<float> aimAngleRange = new();
    public SharedVariable<Node?> sharedTransform = new();

    public override TreeStatus OnUpdate()
    {
        if (target.Value is not { } enemy) return TreeStatus.Failure;
        var botPosition = Node.WorldPosition;
        var enemyPosition = enemy.Node.WorldPosition;
        float speed = controller.Value!.GetWeaponConfigurator()?.BulletSpeed ?? 0;
        var meetingPoint = LeadingAim.GetLeadingAim(enemyPosition, botPosition, enemy.Walking.Velocity, speed).bulletPredictionAimPoint;
        float leadShare = Math.Clamp(1 - aimAngleRange.Value / kNoLeadAngle, 0, 1);
        sharedTransform.Value!.WorldPosition = Vector2.Lerp(enemyPosition, meetingPoint, leadShare);
        return TreeStatus.Running;
    }
}
