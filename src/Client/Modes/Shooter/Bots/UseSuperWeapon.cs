namespace Client;

/// <summary>Takes the super weapon in hand when it is charged and somebody is there for it.</summary>
public sealed class UseSuperWeapon : BotTask
{
    public override TreeStatus OnUpdate()
    {
        if (Brain.SeesEnemy && Me.Node.Get<PWPlayerController>()?.loadout is { } loadout && loadout.CanEquip(1)) loadout.SwitchWeapon(1);
        return TreeStatus.Success;
    }
}
