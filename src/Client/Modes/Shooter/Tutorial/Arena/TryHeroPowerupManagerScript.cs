/*
 * Runs the power-ups of the tutorial arena, from laying them out to ending their effect. A touched
 * power-up reaches Equip through its spawner, and the button's Used event then leads to
 * ActivatePowerUp and AppliedPowerup, which starts the button's timer. The button's Ended event
 * undoes the effect, and CooldownEnded frees the slot. The three flags record this cycle, and
 * TryHeroPowerupScript reads them to accept or refuse a pickup.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The power-ups in the arena. Places them, keeps the one that was picked up, and applies it.</summary>
public sealed class TryHeroPowerupManagerScript : Component
{
    const float kFirstDelay = 15, kSpawnInterval = 0.25f;

    [Field] MapView mMap = null!;
    [Field] Template mPowerupPrefab = null!;
    [Field] Node trPowerupPointParent = null!;
    [Field] PowerUpButton ActivatePowerUpBtn = null!;

    readonly List<TryHeroPowerupSpawnerScript> listPowerupSpawnerPoints = [];
    string mActivePowerUp = "";

    public static TryHeroPowerupManagerScript? instance { get; private set; }

    /// <summary>
    /// Stays true from the pickup through use and cooldown until FreeSlot, so the player can't pick
    /// up a second power-up in between.
    /// </summary>
    public bool isPowerButtonEquipped { get; set; }
    public bool isPowerButtonActive { get; set; }
    public bool isPowerButtonCoolDown { get; set; }
    /// <summary>
    /// The id of the power-up waiting to be used, empty when there is none. Once it is applied,
    /// mActivePowerUp holds the id instead.
    /// </summary>
    public string sPowerup { get; set; } = "";

    static PWTutorialGameManager? Manager => PWTutorialGameManager.Instance;
    static PWInputController? Me => Manager?.mainPlayer?.InputController;

    /// <summary>Chooses health, shield, speed or ammo at random. Their ids are "1" to "4".</summary>
    public static string GetPowerType() => $"{App.Random.Next(1, 5)}";

    /// <summary>
    /// Picks at random among the active points that have not been given a power-up yet. A point
    /// keeps its power-up object after a pickup and refills it by itself, so it doesn't count as
    /// empty again. Returns null when no point is left.
    /// </summary>
    public TryHeroPowerupSpawnerScript? GetEmptySpawnerSlot()
    {
        var free = listPowerupSpawnerPoints.Where(place => place.Node.Active && place.GetPowerup() is null).ToList();
        return free.Count > 0 ? free[App.Random.Next(free.Count)] : null;
    }

    public void SpawnPowerup(string sType, TryHeroPowerupSpawnerScript place)
    {
        var powerUp = mPowerupPrefab.Make(place.Node).Get<TryHeroPowerupScript>()!;
        powerUp.Node.Position = Vector2.Zero;
        // The spawner needs this reference to refill the point later, and setting it also ends the
        // countdown shown there.
        place.SetPowerup(powerUp);
        powerUp.InitPowerUp(sType);
    }

    /// <summary>Gives the player a power-up that they can use with the button, and explains it.</summary>
    public void Equip(string sPowerType)
    {
        isPowerButtonEquipped = true;
        sPowerup = sPowerType;
        ActivatePowerUpBtn.SetPowerGlow(isShow: true, sPowerType);
        Manager?.tryHeroPowerInfoScript?.SetPowerUpInfo(sPowerType);
    }

    public void ActivatePowerUp()
    {
        if (sPowerup.Length == 0) return;
        string kind = sPowerup;
        // Cleared before the effect starts, so another press of the button finds nothing to use.
        sPowerup = "";
        AppliedPowerup(kind);
        Manager?.tryHeroPowerInfoScript?.Hide();
    }

    public void AppliedPowerup(string powerUpType)
    {
        if (Me is not { } me) return;
        var rules = MatchRules.Of<ShooterRules>().PowerUps[powerUpType];
        switch (powerUpType)
        {
            case Powerup.HEALTH:
                me.PowerUps.PlayHeal();
                HealthInc();
                break;
            case Powerup.SHIELD:
                me.ShieldPowerUpFeedback.Play();
                me.PlayerHealth.Immune = true;
                me.ShieldLook.Active = true;
                TryHeroZombieManagerScript.instance?.ShieldActive(true);
                break;
            case Powerup.SPEED:
                me.SpeedPowerUpFeedback.Play();
                // Faster is a share added to the walking speed: 0.5 would give 1.5 times the
                // speed.
                me.PlayerConfigurator.SetSpeedPowerUp(me.Walking.Speed * (1 + rules.Faster));
                break;
            case Powerup.AMMO:
                me.AmmoPowerUpFeedback.Play();
                ResizeMagazine(me, rules.Magazines);
                break;
        }
        me.ShowPower(PowerUpEffects.IconOf(powerUpType));
        ActivatePowerUpBtn.SetPowerGlow(isShow: false, type: "");
        isPowerButtonActive = true;
        mActivePowerUp = powerUpType;
        // Healing lasts as long as its rule says. The others use the hero's AbilityTimer, which is
        // divided by 1000 to get seconds, so 5000 gives 5.
        float activeTime = powerUpType == Powerup.HEALTH ? rules.Over : me.PlayerConfigurator.PlayerConfig!.AbilityTimer / 1000f;
        ActivatePowerUpBtn.SetFTUEPowerActiveTime(fTimeLeft: activeTime, fTimeFull: activeTime);
    }

    /// <summary>Heals the player by the share in the rules, which is passed on in percent.</summary>
    public void HealthInc() => Manager?.UpdateHealthBy(100 * MatchRules.Of<ShooterRules>().PowerUps[Powerup.HEALTH].Heals);

    /// <summary>Called when the player is knocked out. Removes their power-up, and ends its effect and the cooldown.</summary>
    public void ResetDataAfterPlayerDeath()
    {
        EndEffect();
        sPowerup = "";
        // Raises CooldownEnded, so FreeSlot is called as well.
        ActivatePowerUpBtn.TryHeroPowerTimerReset();
    }

    protected override void OnCreated()
    {
        if (!GameManager.GetInstance().IsTryHeroTutorial)
        {
            // Outside this tutorial the component removes its node and returns before it sets
            // instance or subscribes to the button.
            Node.Destroy();
            return;
        }
        instance = this;
        ActivatePowerUpBtn.Used += ActivatePowerUp;
        // The effect is over, but isPowerButtonEquipped stays true, so pickups are still refused
        // during the cooldown.
        ActivatePowerUpBtn.Ended += () =>
        {
            EndEffect();
            isPowerButtonActive = false;
            isPowerButtonCoolDown = true;
        };
        ActivatePowerUpBtn.CooldownEnded += FreeSlot;
        // Without a layout there are no spawn points, and LayPowerUps then places nothing.
        foreach (var place in mMap.Layout?.Powerups ?? [])
        {
            var node = new Node("Power-up", trPowerupPointParent) { WorldPosition = place.At };
            listPowerupSpawnerPoints.Add(node.Add<TryHeroPowerupSpawnerScript>());
        }
    }

    protected override void OnDestroyed()
    {
        // Another manager may have taken over instance by now, and its reference must stay.
        if (instance == this) instance = null;
    }

    protected override void OnFirstFrame() => Run(LayPowerUps());

    IEnumerator LayPowerUps()
    {
        // The spawners' first countdown also starts at 15 seconds, so change both values together.
        yield return Wait.Seconds(kFirstDelay);
        ActivatePowerUpBtn.ShowPowerButton(true);
        // One round per point is enough to fill them all, a quarter of a second apart. Later
        // power-ups come from the spawners' own timers.
        for (int i = 0; i < listPowerupSpawnerPoints.Count; i++)
        {
            if (GetEmptySpawnerSlot() is { } place) SpawnPowerup(GetPowerType(), place);
            yield return Wait.Seconds(kSpawnInterval);
        }
    }

    void FreeSlot() => isPowerButtonEquipped = isPowerButtonActive = isPowerButtonCoolDown = false;

    /// <summary>
    /// Undoes the effects of all kinds without asking which one was active, so it can also run when
    /// there is none. Only the magazine depends on mActivePowerUp, which must therefore be cleared
    /// after that check.
    /// </summary>
    void EndEffect()
    {
        TryHeroZombieManagerScript.instance?.ShieldActive(false);
        if (Me is not { } me) return;
        me.PlayerHealth.Immune = false;
        me.ShieldLook.Active = false;
        me.SpeedPowerUpFeedback.Stop();
        if (mActivePowerUp == Powerup.AMMO) ResizeMagazine(me, times: 1);
        mActivePowerUp = "";
        // With 0, the hero has their own speed again.
        me.PlayerConfigurator.SetSpeedPowerUp(speed: 0);
        me.ShowPower(icon: "");
    }

    /// <summary>Makes the magazine of the primary weapon <paramref name="times"/> times as large as usual.</summary>
    static void ResizeMagazine(PWInputController me, int times)
    {
        me.PowerUps.Magazines = times;
        me.InitAmmoPowerUp(times);
    }
}
