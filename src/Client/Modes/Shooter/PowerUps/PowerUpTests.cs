/*
 * Offers methods without parameters that run a test action on a spawner, the loot drop or the
 * player's controls, and keeps the buttons usable only while a match manager exists.
 */
using PowerUpSlotSystem;
using VelMora.Tests;

namespace Client;

/// <summary>Lets developers try power-ups in a running match without looking for one.</summary>
public sealed class PowerUpTests : Component
{
    [Field] List<Button> mButtons = [];

    protected override void OnFrame() => mButtons.ForEach(button => button.Interactable = MyPumbleWarsManager.Instance.IsAlive());

    public void SendPowerUpPickedAction() =>
        Try("Picks up the power-up of spawner 3", Scenes.Find<BasePowerUpSpawner_MP>(), spawner => spawner.SendPowerUpPickedAction());
    public void SendPowerUpActivatedAction() =>
        Try("Uses the power-up in slot 4", Scenes.Find<BasePowerUpSpawner_MP>(), spawner => spawner.SendPowerUpActivatedAction());
    public void SpawnRandom() => Try("Drops loot", Scenes.Find<PowerUpLootDrop_MP>(), loot => loot.SpawnRandom());
    public void TestSpeed() => Try("Runs faster", MyPumbleWarsManager.Instance?.MainPlayerInputController, me => me.TestSpeed());

    /// <summary>
    /// Logs the action in any case and notes a missing target there; act runs only on a living
    /// target, so callers may pass null.
    /// </summary>
    static void Try<T>(string what, T? target, Action<T> act) where T : Component
    {
        DebugView.Log($"[Power-ups] {what}{(target.IsAlive() ? "" : ": not in this match")}");
        if (target.IsAlive()) act(target);
    }
}
