using PowerUpSlotSystem;

namespace Client;

/// <summary>Lets developers try gifts in a running match without looking for one.</summary>
public sealed class PowerUpTests : Component
{
    public void SendPowerUpPickedAction() => Scenes.Find<BasePowerUpSpawner_MP>()?.SendPowerUpPickedAction();
    public void SendPowerUpActivatedAction() => Scenes.Find<BasePowerUpSpawner_MP>()?.SendPowerUpActivatedAction();
    public void SpawnRandom() => Scenes.Find<PowerUpLootDrop_MP>()?.SpawnRandom();
    public void TestSpeed() => MyPumbleWarsManager.Instance?.MainPlayerInputController?.TestSpeed();
}
