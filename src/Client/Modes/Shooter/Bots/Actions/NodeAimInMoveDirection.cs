using Client;

namespace Quorrels.AI;

/// <summary>With nobody to aim at he holds his weapon the way he walks.</summary>
public sealed class NodeAimInMoveDirection : TreeTask
{
    const float kStep = 0.1f;

    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    public SharedPwInputController currController = new();

    Vector2 cachedLastPosition;

    public override void OnStart() => cachedLastPosition = Node.WorldPosition;

    public override TreeStatus OnUpdate()
    {
        float moved = Node.WorldPosition.X - cachedLastPosition.X;
        if (MathF.Abs(moved) < kStep) return TreeStatus.Running;
        Point(currController.Value!, sharedCharacterHandleWeapon.Value, new(MathF.Sign(moved), 0));
        cachedLastPosition = Node.WorldPosition;
        return TreeStatus.Running;
    }

    /// <summary>Nothing helps a bot to aim.</summary>
    internal static void Point(PWInputController bot, WeaponHandler? hand, Vector2 way)
    {
        if (hand is null) return;
        hand.AimAssist = false;
        bot.ToggleAutoAim(false);
        if (bot.Weapon.Aim is { } aim) (aim.Control, aim.CurrentAim) = (AimControl.Script, way);
    }
}
