/*
 * Switches the player's hero between dead and alive without a room. FallOffline ends what the hero
 * is doing, marks it dead and hides its surroundings; ReturnOffline moves it, restores condition
 * and health, and undoes the hiding. Neither waits, so the caller decides how long the hero stays
 * down. Both share the two helpers below, so whatever one turns off the other turns on again.
 */
namespace Client;

/// <summary>Knocks out the player's hero in the arena, where players try heroes and play Zombie Mode, and lets the hero respawn.</summary>
static class OfflineMortality
{
    extension(PWInputController controls)
    {
        public void FallOffline()
        {
            // The power-up and the shooting end first, while the hero still counts as alive.
            controls.PowerUps.End();
            controls.PlayerWeapon.ShootStop();
            controls.Character.Condition = CharacterCondition.Dead;
            controls.Walking.Reset();
            EnableColliders(controls, on: false);
            ShowBarsNameAndRing(controls, on: false);
            controls.Character.Animator?.Trigger("Death");
            if (controls.PlayerHealth.DeathFeedbacks.IsAlive()) controls.PlayerHealth.DeathFeedbacks.Play(controls.Node.WorldPosition + new Vector2(0, 1));
        }

        public void ReturnOffline(Vector2 place)
        {
            controls.Node.WorldPosition = place;
            controls.Character.Condition = CharacterCondition.Normal;
            controls.Character.Reset();
            // Has to come before the Reset below, so that the reset finds the full value as the
            // one to start from.
            controls.PlayerHealth.Initial = controls.PlayerHealth.Maximum;
            controls.PlayerHealth.Reset();
            EnableColliders(controls, on: true);
            ShowBarsNameAndRing(controls, on: true);
            controls.StopPointCollectAnim();
            controls.Character.Animator?.Play("Spawn");
            controls.PlaySpawnEffect();
        }
    }

    /// <summary>
    /// Covers the collider on the hero's own node and the one on its health node. Either may be
    /// missing.
    /// </summary>
    static void EnableColliders(PWInputController controls, bool on)
    {
        foreach (var collider in new[] { controls.Node.Get<Collider>(), controls.PlayerHealth.Node.Get<Collider>() })
            if (collider is not null) collider.Enabled = on;
    }

    static void ShowBarsNameAndRing(PWInputController controls, bool on)
    {
        controls.HealthBar.Shown = on;
        if (controls.AmmoBar is { } ammo) ammo.Node.Active = on;
        controls.ShowPlayerName(on);
        if (controls.TeamRing is { } ring) ring.Node.Active = on;
    }
}
