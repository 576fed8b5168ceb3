using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>The power-ups of the fighters: who takes them, what they do and when they end.</summary>
public sealed class PowerUps(ShooterMatch match)
{
    /// <summary>Seconds after which a used grenade leaves the hand if its explosion hasn't been reported by then.</summary>
    const double kMaxThrowTime = 3;

    static readonly HashSet<string> sInstantTypes = [Powerup.EXTRA_LIFE, Powerup.SUPERWEAPON];

    RoomState State => match.State;
    ShooterRules Rules => match.Rules;
    DateTimeOffset Now => match.Now;

    /// <summary>True if power-ups go into slots, as in battle royale. Only shield and mushroom are held in the hand then.</summary>
    public bool GoIntoSlots { get; set; }

    /// <summary>Greatest number of power-ups in a slot, by type. Other types aren't limited here.</summary>
    public IReadOnlyDictionary<string, int> SlotSizes { get; set; } = new Dictionary<string, int>();

    /// <summary>Handles a fighter's request to take a power-up, or to use the one in their hand.</summary>
    public void Ask(Fighter fighter, EquippedPowerUpV2 request)
    {
        if (!match.IsFighting || !fighter.CanAct) return;
        // A request for a new power-up repeats the flags of the one in the hand. Only the place tells the two apart.
        bool isInHand = fighter.PowerUp.Type.Length > 0 && request.powerUpSpawnId == fighter.PowerUp.PlaceId;
        if (isInHand && request.isActivated) Use(fighter);
        else if (match.Gifts.Find(request.powerUpSpawnId) is { } place) Take(fighter, place);
    }

    /// <summary>For testing: takes a power-up from any distance, and lets one appear first if there is none yet.</summary>
    public void TakeFromAfar(Fighter fighter, string placeId)
    {
        if (!match.IsFighting || !fighter.CanAct || match.Gifts.Find(placeId) is not { } place) return;
        if (place.Type.Length == 0) match.Gifts.ShowNext(place);
        Take(fighter, place, isFromAfar: true);
    }

    /// <summary>For testing: uses the health power-up in a slot or, for all other slots and modes, the power-up in the hand.</summary>
    public void UseSlot(Fighter fighter, string slot)
    {
        if (!match.IsFighting || !fighter.CanAct) return;
        if (GoIntoSlots && slot == Powerup.HEALTH) HealFromSlot(fighter, isHealing: true);
        else Use(fighter);
    }

    public void Throw(Fighter fighter, Occupant sender, KeyValues data)
    {
        PowerUpHold held = fighter.PowerUp;
        if (!match.IsFighting) return;
        bool hadGrenade = TakeOut(held, Powerup.GRENADE);
        if (!hadGrenade || !fighter.CanAct) return;
        held.ThrownFrom.Add(fighter.Position);
        bool isFromHand = held.Type == Powerup.GRENADE;
        if (isFromHand)
        {
            // Use adds a grenade only to the total of all uses, so the use by type is counted here. If the fighter has already activated the grenade, Use does
            // nothing.
            Count(fighter.Tally.UsesByType, Powerup.GRENADE);
            Use(fighter);
        }
        else CountUse(fighter, Powerup.GRENADE);
        // The direction of the joystick, in thousandths.
        KeyValues thrown = new KeyValues(capacity: 3)
            .PutUtf(GrenadeThrow.PLAYER_ID, fighter.Id)
            .PutInt(GrenadeThrow.PosX, Math.Clamp(data.GetInt("x"), -1000, 1000))
            .PutInt(GrenadeThrow.PosY, Math.Clamp(data.GetInt("y"), -1000, 1000));
        match.Room.SendToAll(AcsContract.RELAY_GRENADE_THROW, thrown, except: sender.Visitor);
    }

    public void Explode(Fighter fighter, KeyValues data)
    {
        ShooterRules.PowerUpRules grenade = Rules.PowerUps[Powerup.GRENADE];
        var at = new Vector2(Thousandths.ToUnits(data.GetInt("x")), Thousandths.ToUnits(data.GetInt("y")));
        // Twice the usual tolerance, since the figure may have moved on during the throw.
        int throwIndex = fighter.PowerUp.ThrownFrom.FindIndex(from => Vector2.Distance(from, at) <= grenade.Range + 2 * Rules.Hits.ReachTolerance);
        if (!match.IsFighting || throwIndex < 0) return;
        fighter.PowerUp.ThrownFrom.RemoveAt(throwIndex);
        foreach (Fighter victim in match.Fighters.ToList())
        {
            float distance = Vector2.Distance(at, victim.Position);
            if (distance > grenade.Radius || victim.SquadId == fighter.SquadId) continue;
            // Full damage in the centre, and only a share of it at the edge.
            double share = 1 - (1 - grenade.EdgeShare) * distance / grenade.Radius;
            match.Combat.Hurt(victim, (int)(grenade.Damage * share), fighter, PlayerHealth.Type.Grenade);
        }
        if (fighter.PowerUp is { Type: Powerup.GRENADE, IsActive: true }) End(fighter);
    }

    /// <summary>
    /// Uses a health power-up from a slot when the client reports that the fighter begins to heal. The end of the healing is only passed on to the
    /// clients.
    /// </summary>
    public void HealFromSlot(Fighter fighter, bool isHealing)
    {
        if (!GoIntoSlots) return;
        if (!isHealing)
        {
            if (fighter.CanAct) State.Set(fighter.Actor, Types.PLAYER_ISHEALING, new PlayerHealing { isHealing = false });
            return;
        }
        bool hadCharge = TakeOut(fighter.PowerUp, Powerup.HEALTH);
        if (!hadCharge || !fighter.CanAct) return;
        CountUse(fighter, Powerup.HEALTH);
        StartHealing(fighter);
        State.Set(fighter.Actor, Types.PLAYER_ISHEALING, new PlayerHealing { isHealing = true });
    }

    public bool HasSpeedPowerUp(Fighter fighter) => fighter.PowerUp is { Type: Powerup.SPEED, IsActive: true } || Now < fighter.PowerUp.SpeedUntil;

    /// <summary>Uses a speed power-up from a slot, if none is in use yet. Clients don't report it, so this is called when a fighter runs too fast.</summary>
    public void UseSpeedPowerUp(Fighter fighter)
    {
        if (!GoIntoSlots || HasSpeedPowerUp(fighter)) return;
        bool hadCharge = TakeOut(fighter.PowerUp, Powerup.SPEED);
        if (hadCharge) fighter.PowerUp.SpeedUntil = Now + TimeSpan.FromSeconds(SecondsOf(fighter, Powerup.SPEED));
    }

    /// <summary>Seconds for which a power-up works for this fighter.</summary>
    double SecondsOf(Fighter fighter, string type)
    {
        double seconds = Rules.PowerUps[type].Active;
        bool dependsOnHero = Rules.ActiveTimeFromHero.Contains(type) && fighter.Hero.PowerUpMs > 0;
        if (!dependsOnHero) return seconds;
        // With a power-up time of `HeroTimeBase`, in milliseconds, a hero keeps the power-up for exactly `Active` seconds.
        double heroFactor = fighter.Hero.PowerUpMs / Rules.HeroTimeBase;
        return seconds * heroFactor;
    }

    /// <summary>Ends the power-up in the fighter's hand. The fighter may then have to wait before taking another one.</summary>
    public void End(Fighter fighter)
    {
        PowerUpHold held = fighter.PowerUp;
        if (held.Type.Length == 0) return;
        ShooterRules.PowerUpRules rules = Rules.PowerUps[held.Type];
        if (held.Type == Powerup.MUSHROOM) Shrink(fighter);
        // A grenade that hasn't been thrown is lost, too.
        if (held.Type == Powerup.GRENADE) held.Charges.Remove(Powerup.GRENADE);
        held.Ends?.Cancel();
        held.Type = "";
        held.IsActive = false;
        held.Shield = 0;
        // Clients clean up when they receive the second component, and read the first one then.
        State.Set(fighter.Actor, Types.POWER_UP_EQUIPPED, new PowerUpEquipped());
        State.Set(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2());
        State.Drop(fighter.Actor, Types.TIMER, Ids.PLAYER_POWER_UP_TIMER);
        if (rules.Cooldown <= 0 || GoIntoSlots) return;
        held.ReadyAt = Now + TimeSpan.FromSeconds(rules.Cooldown);
        match.Room.StartTimer(fighter.Actor, Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER, rules.Cooldown);
        match.Room.Later.After(rules.Cooldown, () => State.Drop(fighter.Actor, Types.TIMER, Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER));
    }

    /// <summary>Ends the power-up in the hand of a fighter who is knocked out, and any healing. Charges in slots stay.</summary>
    public void Lose(Fighter fighter)
    {
        End(fighter);
        fighter.HealsPerSecond = 0;
    }

    void Take(Fighter fighter, PowerUpPlace place, bool isFromAfar = false)
    {
        PowerUpHold held = fighter.PowerUp;
        string type = place.Type;
        if (type.Length == 0) return;
        // In modes with slots, only shield and mushroom come into the hand.
        bool goesIntoHand = !GoIntoSlots || type is Powerup.SHIELD or Powerup.MUSHROOM;
        bool canHold = held.Type.Length == 0 && Now >= held.ReadyAt;
        if (goesIntoHand && !canHold) return;
        // The figure moves on while the request is on its way.
        if (!isFromAfar && Vector2.Distance(fighter.Position, place.At) > Rules.Places.PickDistance + Rules.Hits.ReachTolerance) return;
        if (SlotSizes.TryGetValue(type, out int most) && held.ChargesOf(type) >= most) return;
        if (type == Powerup.SUPERWEAPON && !fighter.CanCharge) return;
        match.Gifts.Clear(place);
        fighter.Tally.PowerUpsTaken++;
        Count(fighter.Tally.TakenByType, type);
        if (HasCountedCharges(type)) Count(held.Charges, type);
        if (goesIntoHand) PutInHand(fighter, place.Actor.Id, type);
        else SendToSlot(fighter, place.Actor.Id, type);
    }

    /// <summary>Whether the room counts a fighter's charges of this type, to check later that the fighter had one to use.</summary>
    bool HasCountedCharges(string type) => type switch
    {
        Powerup.GRENADE => true,
        Powerup.SPEED when GoIntoSlots => true,
        _ => SlotSizes.ContainsKey(type),
    };

    void PutInHand(Fighter fighter, string placeId, string type)
    {
        PowerUpHold held = fighter.PowerUp;
        // In modes with slots there is no button for a power-up in the hand, and some types take effect at once anyway.
        bool isUsedAtOnce = GoIntoSlots || sInstantTypes.Contains(type);
        held.Type = type;
        held.PlaceId = placeId;
        State.Set(fighter.Actor, Types.POWER_UP_EQUIPPED, new PowerUpEquipped { isPowerUpEquipped = true });
        State.Set(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2
        {
            powerUpSpawnId = placeId,
            powerUpType = type,
            isActivationNeeded = !isUsedAtOnce,
        });
        if (!isUsedAtOnce) return;
        // Clients first learn that the power-up was taken, and then that it is used.
        State.Flush();
        Use(fighter);
    }

    /// <summary>Sends a collected power-up to the clients as active, which makes them put it into its slot. Types without a slot take effect at once.</summary>
    void SendToSlot(Fighter fighter, string placeId, string type)
    {
        PowerUpHold held = fighter.PowerUp;
        ShooterRules.PowerUpRules rules = Rules.PowerUps[type];
        // Clients report the use only for types with a slot size. All others count as used now.
        if (!SlotSizes.ContainsKey(type)) CountUse(fighter, type);
        if (sInstantTypes.Contains(type)) TakeEffect(fighter, type, rules);
        if (type == Powerup.AMMO) State.Set(fighter.Actor, Types.PLAYER_POWERDATA, new PowerUpData { ammoCount = rules.Magazines });
        State.Set(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = placeId, powerUpType = type, isActivated = true });
        // Only the latest state is sent. So this one has to be sent before the next one replaces it.
        State.Flush();
        // A power-up in use, such as a shield, stays active.
        var inUse = new EquippedPowerUpV2();
        if (held.Type.Length > 0) inUse = new EquippedPowerUpV2 { powerUpSpawnId = held.PlaceId, powerUpType = held.Type, isActivated = true };
        State.Set(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO, inUse);
        State.Flush();
    }

    /// <summary>
    /// Uses up a charge from a slot, or a grenade in the hand. Returns false if there is none. Fighters who were just knocked out lose the charge, too,
    /// since their client has already used it.
    /// </summary>
    static bool TakeOut(PowerUpHold held, string type)
    {
        if (held.ChargesOf(type) <= 0) return false;
        held.Charges[type]--;
        return true;
    }

    void Use(Fighter fighter)
    {
        PowerUpHold held = fighter.PowerUp;
        if (held.Type.Length == 0 || held.IsActive) return;
        string type = held.Type;
        ShooterRules.PowerUpRules rules = Rules.PowerUps[type];
        held.IsActive = true;
        fighter.Tally.PowerUpsUsed++;
        // Grenades are counted by type when they are thrown.
        if (type != Powerup.GRENADE) Count(fighter.Tally.UsesByType, type);
        double seconds = SecondsOf(fighter, type);
        if (seconds > 0) match.Room.StartTimer(fighter.Actor, Ids.PLAYER_POWER_UP_TIMER, seconds);
        TakeEffect(fighter, type, rules);
        State.Set(fighter.Actor, Types.PLAYER_POWERDATA, new PowerUpData
        {
            // An absolute speed, not a factor.
            speedLevel = (float)(fighter.Hero.Speed * (1 + rules.Faster)),
            ammoCount = rules.Magazines,
        });
        State.Change<EquippedPowerUpV2>(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO, e => e.isActivated = true);
        // Even a power-up without a duration stays active for a moment. Otherwise clients would only get its end.
        double timeout = type == Powerup.GRENADE ? kMaxThrowTime : Math.Max(seconds, 0.1);
        held.Ends = match.Room.Later.After(timeout, () => End(fighter));
    }

    void TakeEffect(Fighter fighter, string type, ShooterRules.PowerUpRules rules)
    {
        switch (type)
        {
            case Powerup.HEALTH: StartHealing(fighter); break;
            case Powerup.SHIELD: fighter.PowerUp.Shield = rules.Absorbs; break;
            case Powerup.SUPERWEAPON: match.Combat.Charge(fighter, (float)rules.Charge * fighter.Hero.Gun.RequiredPower); break;
            case Powerup.MUSHROOM: Enlarge(fighter, rules.HealthTimes); break;
            case Powerup.EXTRA_LIFE: match.AddLife(fighter, rules.Lives); break;
        }
    }

    void StartHealing(Fighter fighter)
    {
        ShooterRules.PowerUpRules health = Rules.PowerUps[Powerup.HEALTH];
        double points = fighter.MaxHealth * health.Heals;
        // A knock-out ends the healing but doesn't reset HealingLeft. So the old rest counts only while the fighter is still healing.
        fighter.HealingLeft = fighter.HealsPerSecond > 0 ? fighter.HealingLeft + points : points;
        fighter.HealsPerSecond = points / health.Over;
    }

    void Enlarge(Fighter fighter, double times)
    {
        int more = (int)(fighter.Hero.Health * (times - 1));
        fighter.MaxHealth = fighter.Hero.Health + more;
        fighter.Health += more;
        State.Set(fighter.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = fighter.Health });
    }

    void Shrink(Fighter fighter)
    {
        fighter.MaxHealth = fighter.Hero.Health;
        if (fighter.Health <= fighter.MaxHealth) return;
        fighter.Health = fighter.MaxHealth;
        State.Set(fighter.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = fighter.Health });
    }

    /// <summary>Adds a use to the fighter's total and to the uses of the type.</summary>
    static void CountUse(Fighter fighter, string type)
    {
        fighter.Tally.PowerUpsUsed++;
        Count(fighter.Tally.UsesByType, type);
    }

    static void Count(Dictionary<string, int> counts, string type) => counts[type] = counts.GetValueOrDefault(type) + 1;
}
