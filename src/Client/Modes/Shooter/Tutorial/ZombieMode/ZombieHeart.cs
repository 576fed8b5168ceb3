namespace Client;

/// <summary>A heart on the ground that restores the player's full health. It stays there while the health is already full.</summary>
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
