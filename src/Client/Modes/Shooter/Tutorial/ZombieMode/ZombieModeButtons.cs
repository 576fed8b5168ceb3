using QZ_MiniTasks;

namespace Client;

/// <summary>The buttons for grenade and healing in Zombie Mode, which can be used again after a cooldown.</summary>
public sealed class ZombieModeButtons : Component
{
    const string kHealKey = "2";

    [Field] Node mThrowStick = null!;
    // The cooldowns. Each begins when it is activated. At its end, it deactivates itself and calls OnGrenadeReady or OnHealReady.
    [Field] Node mGrenadeWait = null!;
    [Field] Node mHealWait = null!;

    public void OnGrenadeReady()
    {
        mThrowStick.Active = true;
        Announce(mGrenadeWait);
    }

    public void OnHealReady() => Announce(mHealWait);

    /// <summary>Heals the player and starts the cooldown. Does nothing during the cooldown, after a knockout, or if the health is full.</summary>
    public void Heal()
    {
        if (mHealWait.Active) return;
        if (ZombieModeManager.Instance is not { Controller.PlayerHealth: { } health } manager) return;
        if (health.Current <= 0 || health.Current >= health.Maximum) return;
        manager.ExecuteHealPowerUp();
        mHealWait.Active = true;
    }

    protected override void OnFrame()
    {
        // The joystick hides itself after a throw.
        if (!mThrowStick.Active && !mGrenadeWait.Active) mGrenadeWait.Active = true;
        if (GameKeys.WentDown(kHealKey)) Heal();
    }

    static void Announce(Node wait)
    {
        wait.Parent!.Punch(new(0.25f, 0.25f), time: 0.4f);
        QZ_SoundManager.Instance.PlayBeside("Power_Taken");
    }
}
