namespace Client;

/// <summary>A heart on the floor: whole again for whoever walks over it. It waits until he is hurt.</summary>
public sealed class ZombieHeart : Component
{
    protected override void OnTriggerStay(Collider other)
    {
        if (other.Trigger || other.Node.Get<PWInputController>() is not { mainPlayer: true, PlayerHealth: var health }) return;
        if (health.Current >= health.Maximum) return;
        ZombieModeManager.Instance?.ExecuteHealPowerUp();
        Node.Destroy();
    }
}
