using Client;

namespace Quorrels.AI;

/// <summary>Aims to the left or right, depending on where the bot walks.</summary>
public sealed class NodeAimInMoveDirection : TreeTask
{
    const float kMinStep = 0.1f;

    public SharedCharacterHandleWeapon sharedCharacterHandleWeapon = new();
    public SharedPwInputController currController = new();

    Vector2 cachedLastPosition;

    public override void OnStart() => cachedLastPosition = Node.WorldPosition;

    public override TreeStatus OnUpdate()
    {
        float moved = Node.WorldPosition.X - cachedLastPosition.X;
        if (MathF.Abs(moved) < kMinStep) return TreeStatus.Running;
        Point(currController.Value!, sharedCharacterHandleWeapon.Value, new(MathF.Sign(moved), 0));
        cachedLastPosition = Node.WorldPosition;
        return TreeStatus.Running;
    }

    /// <summary>Aims the bot's weapon in a direction, and switches off its auto aim.</summary>
    internal static void Point(PWInputController bot, WeaponHandler? hand, Vector2 direction)
    {
        if (hand is null) return;
        hand.AimAssist = false;
        bot.ToggleAutoAim(false);
        if (bot.Weapon.Aim is { } aim)
        {
            aim.Control = AimControl.Script;
            aim.CurrentAim = direction;
        }
    }
}
