namespace Client;

/// <summary>A heart on the floor: whole again for whoever walks over it.</summary>
public sealed class ZombieHeart : Component
{
    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Trigger || other.Node.Get<PWInputController>() is not { mainPlayer: true }) return;
        ZombieModeManager.Instance?.ExecuteHealPowerUp();
        Node.Destroy();
    }
}
