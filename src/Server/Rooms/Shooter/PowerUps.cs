using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>The gifts of a match in the hands of the fighters: who takes them, what they do and when they end.</summary>
public sealed class PowerUps(ShooterMatch match)
{
    /// <summary>Seconds after which a grenade that nobody saw land is given up.</summary>
    const double kLongestThrow = 3;

    static readonly HashSet<string> AtOnce = [Powerup.EXTRA_LIFE, Powerup.SUPERWEAPON];

    RoomState State => match.State;
    ShooterRules Rules => match.Rules;
    DateTimeOffset Now => match.Now;

    /// <summary>Power-ups wait in the pockets of the player, as in royale, and are not held in the hand.</summary>
    public bool GoIntoSlots { get; set; }
    /// <summary>Only the pockets whose use the room hears of.</summary>
    public IReadOnlyDictionary<string, int> SlotSizes { get; set; } = new Dictionary<string, int>();

    /// <summary>A player wants to take what lies somewhere, or to use what he holds.</summary>
    public void Ask(Fighter fighter, EquippedPowerUpV2 wish)
    {
        if (!match.IsFighting || !fighter.CanAct) return;
        // A wish for something new repeats the flags of what he holds: only the place tells the two apart.
        if (wish.isActivated && fighter.PowerUp.Type.Length > 0 && wish.powerUpSpawnId == fighter.PowerUp.PlaceId) Use(fighter);
        else if (match.Gifts.Find(wish.powerUpSpawnId) is { } place) Take(fighter, place);
    }

    /// <summary>For trying gifts out: whatever the distance, and if nothing has grown there yet, it does now.</summary>
    public void TakeFromAfar(Fighter fighter, string placeId)
    {
        if (!match.IsFighting || !fighter.CanAct || match.Gifts.Find(placeId) is not { } place) return;
        if (place.Type.Length == 0) match.Gifts.Grow(place);
        Take(fighter, place, isFromAfar: true);
    }

    /// <summary>Also for trying out. Only a royale has slots to choose from; else it is what the hand holds.</summary>
    public void UseSlot(Fighter fighter, string slot)
    {
        if (!match.IsFighting || !fighter.CanAct) return;
        if (GoIntoSlots && slot == Powerup.HEALTH) HealFromSlot(fighter, isHealing: true);
        else Use(fighter);
    }

    public void Throw(Fighter fighter, Occupant sender, KeyValues data)
    {
        PowerUpHold held = fighter.PowerUp;
        if (!match.IsFighting || !TakeOut(held, Powerup.GRENADE) || !fighter.CanAct) return;
        held.ThrownFrom.Add(fighter.Position);
        Count(fighter.Tally.UsedPowerUps, Powerup.GRENADE);
        if (held.Type == Powerup.GRENADE) Use(fighter);
        else fighter.Tally.PowerUpsUsed++;
        match.Room.SendToAll(AcsContract.RELAY_GRENADE_THROW, new KeyValues(3)
            .PutUtf(GrenadeThrow.PLAYER_ID, fighter.Id)
            .PutInt(GrenadeThrow.PosX, Math.Clamp(data.GetInt("x"), -1000, 1000))
            .PutInt(GrenadeThrow.PosY, Math.Clamp(data.GetInt("y"), -1000, 1000)), sender.Visitor);
    }

    public void Explode(Fighter fighter, KeyValues data)
    {
        ShooterRules.PowerUpRules grenade = Rules.PowerUps[Powerup.GRENADE];
        var at = new Vector2(Thousandths.ToUnits(data.GetInt("x")), Thousandths.ToUnits(data.GetInt("y")));
        // The figure may have walked on while the arm swung.
        int thrown = fighter.PowerUp.ThrownFrom.FindIndex(from => Vector2.Distance(from, at) <= grenade.Range + 2 * Rules.Hits.ReachTolerance);
        if (!match.IsFighting || thrown < 0) return;
        fighter.PowerUp.ThrownFrom.RemoveAt(thrown);
        foreach (Fighter victim in match.Fighters.ToList())
        {
            float distance = Vector2.Distance(at, victim.Position);
            if (distance > grenade.Radius || victim.SquadId == fighter.SquadId) continue;
            double share = 1 - (1 - grenade.EdgeShare) * distance / grenade.Radius;
            match.Combat.Hurt(victim, (int)(grenade.Damage * share), fighter, PlayerHealth.Type.Grenade);
        }
        if (fighter.PowerUp is { Type: Powerup.GRENADE, IsActive: true }) End(fighter);
    }

    /// <summary>In royale the heart is used from the pocket: the program tells when it beats.</summary>
    public void HealFromSlot(Fighter fighter, bool isHealing)
    {
        if (!GoIntoSlots || (isHealing && !TakeOut(fighter.PowerUp, Powerup.HEALTH)) || !fighter.CanAct) return;
        if (isHealing)
        {
            Count(fighter.Tally.UsedPowerUps, Powerup.HEALTH);
            fighter.Tally.PowerUpsUsed++;
            StartHealing(fighter);
        }
        State.Set(fighter.Actor, Types.PLAYER_ISHEALING, new PlayerHealing { isHealing = isHealing });
    }

    public bool HasShoesOn(Fighter fighter) => fighter.PowerUp is { Type: Powerup.SPEED, IsActive: true } || Now < fighter.PowerUp.ShoesUntil;

    /// <summary>He runs faster than he can with bare feet: of the shoes in his pocket no program tells.</summary>
    public void PutOnShoes(Fighter fighter)
    {
        if (GoIntoSlots && !HasShoesOn(fighter) && TakeOut(fighter.PowerUp, Powerup.SPEED))
            fighter.PowerUp.ShoesUntil = Now + TimeSpan.FromSeconds(SecondsOf(fighter, Powerup.SPEED));
    }

    /// <summary>How long a gift works for him.</summary>
    double SecondsOf(Fighter fighter, string type) => Rules.PowerUps[type].Active
        * (Rules.ActiveTimeFromHero.Contains(type) && fighter.Hero.PowerUpMs > 0 ? fighter.Hero.PowerUpMs / Rules.HeroTimeBase : 1);

    /// <summary>What a fighter held or used is over.</summary>
    public void End(Fighter fighter)
    {
        PowerUpHold held = fighter.PowerUp;
        if (held.Type.Length == 0) return;
        ShooterRules.PowerUpRules rules = Rules.PowerUps[held.Type];
        if (held.Type == Powerup.MUSHROOM) Shrink(fighter);
        if (held.Type == Powerup.GRENADE) held.Slots.Remove(Powerup.GRENADE);
        held.Ends?.Cancel();
        held.Type = "";
        held.IsActive = false;
        held.Shield = 0;
        // Programs clean up when they hear of the second and look at the first.
        State.Set(fighter.Actor, Types.POWER_UP_EQUIPPED, new PowerUpEquipped());
        State.Set(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2());
        State.Drop(fighter.Actor, Types.TIMER, Ids.PLAYER_POWER_UP_TIMER);
        if (rules.Cooldown <= 0 || GoIntoSlots) return;
        held.ReadyAt = Now + TimeSpan.FromSeconds(rules.Cooldown);
        match.Room.StartTimer(fighter.Actor, Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER, rules.Cooldown);
        match.Room.Later.After(rules.Cooldown, () => State.Drop(fighter.Actor, Types.TIMER, Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER));
    }

    public void Lose(Fighter fighter)
    {
        End(fighter);
        fighter.HealsPerSecond = 0;
    }

    void Take(Fighter fighter, GiftPlace place, bool isFromAfar = false)
    {
        PowerUpHold held = fighter.PowerUp;
        string type = place.Type;
        if (type.Length == 0) return;
        // What works for a while needs a free hand.
        bool isPocketed = GoIntoSlots && type is not (Powerup.SHIELD or Powerup.MUSHROOM);
        if (!isPocketed && (held.Type.Length > 0 || Now < held.ReadyAt)) return;
        // The figure walks on while the wish travels here.
        if (!isFromAfar && Vector2.Distance(fighter.Position, place.At) > Rules.Places.PickDistance + Rules.Hits.ReachTolerance) return;
        if (SlotSizes.TryGetValue(type, out int most) && held.Charges(type) >= most) return;
        if (type == Powerup.SUPERWEAPON && !fighter.CanCharge) return;
        match.Gifts.Clear(place);
        fighter.Tally.PowerUpsTaken++;
        Count(fighter.Tally.TakenPowerUps, type);
        if (type == Powerup.GRENADE || (GoIntoSlots && type == Powerup.SPEED) || SlotSizes.ContainsKey(type)) Count(held.Slots, type);
        if (isPocketed)
        {
            Pocket(fighter, place.Actor.Id, type);
            return;
        }
        (held.Type, held.PlaceId) = (type, place.Actor.Id);
        State.Set(fighter.Actor, Types.POWER_UP_EQUIPPED, new PowerUpEquipped { isPowerUpEquipped = true });
        State.Set(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2
        {
            powerUpSpawnId = place.Actor.Id,
            powerUpType = type,
            isActivationNeeded = !GoIntoSlots && !AtOnce.Contains(type),
        });
        // Nobody can press a button for these.
        if (GoIntoSlots || AtOnce.Contains(type))
        {
            State.Flush();
            Use(fighter);
        }
    }

    /// <summary>One charge more: each "active" that the program hears fills one up.</summary>
    void Pocket(Fighter fighter, string placeId, string type)
    {
        PowerUpHold held = fighter.PowerUp;
        ShooterRules.PowerUpRules rules = Rules.PowerUps[type];
        // When the others are used, the room hears of it.
        if (!SlotSizes.ContainsKey(type))
        {
            fighter.Tally.PowerUpsUsed++;
            Count(fighter.Tally.UsedPowerUps, type);
        }
        if (AtOnce.Contains(type)) TakeEffect(fighter, type, rules);
        if (type == Powerup.AMMO) State.Set(fighter.Actor, Types.PLAYER_POWERDATA, new PowerUpData { ammoCount = rules.Magazines });
        State.Set(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = placeId, powerUpType = type, isActivated = true });
        State.Flush();
        // A shield that is up stays up.
        State.Set(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO,
            held.Type.Length == 0 ? new() : new EquippedPowerUpV2 { powerUpSpawnId = held.PlaceId, powerUpType = held.Type, isActivated = true });
        State.Flush();
    }

    /// <summary>Also for who falls in that moment: his program has taken it out before it heard of it.</summary>
    static bool TakeOut(PowerUpHold held, string type)
    {
        if (held.Charges(type) <= 0) return false;
        held.Slots[type]--;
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
        if (type != Powerup.GRENADE) Count(fighter.Tally.UsedPowerUps, type);
        double seconds = SecondsOf(fighter, type);
        if (seconds > 0) match.Room.StartTimer(fighter.Actor, Ids.PLAYER_POWER_UP_TIMER, seconds);
        TakeEffect(fighter, type, rules);
        State.Set(fighter.Actor, Types.PLAYER_POWERDATA, new PowerUpData
        {
            // The speed to walk with, not a factor.
            speedLevel = (float)(fighter.Hero.Speed * (1 + rules.Faster)),
            ammoCount = rules.Magazines,
        });
        State.Change<EquippedPowerUpV2>(fighter.Actor, Types.EQUIPPED_POWER_UP_INFO, e => e.isActivated = true);
        held.Ends = match.Room.Later.After(type == Powerup.GRENADE ? kLongestThrow : Math.Max(seconds, 0.1), () => End(fighter));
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
        ShooterRules.PowerUpRules heart = Rules.PowerUps[Powerup.HEALTH];
        double points = fighter.MaxHealth * heart.Heals;
        fighter.HealingLeft = fighter.HealsPerSecond > 0 ? fighter.HealingLeft + points : points;
        fighter.HealsPerSecond = points / heart.Over;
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

    static void Count(Dictionary<string, int> counts, string type) => counts[type] = counts.GetValueOrDefault(type) + 1;
}
