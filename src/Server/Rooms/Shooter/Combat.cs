using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>The referee of shots and hits: weapons, damage, knock-outs, returns and what they are worth.</summary>
public sealed class Combat(ShooterMatch match)
{
    const double kSurvivesOwnDeath = 1.2;

    /// <summary>Room for what moved while a bullet was in the air, as a share of its range.</summary>
    const float kFlight = 1.3f;

    DateTimeOffset mHealedAt = match.Now;

    RoomState State => match.State;
    ShooterRules Rules => match.Rules;
    DateTimeOffset Now => match.Now;

    public void Fire(Fighter fighter, Occupant sender, KeyValues shot)
    {
        if (!match.IsFighting || !fighter.CanAct) return;
        int slot = fighter.Actor.FindOne<CurrentWeapon>(Types.CURRENT_WEAPON)?.Slot ?? 0;
        // Until he hears that his super weapon is in his hand he fires the first one. Who has used it has heard.
        if (slot == 1 && shot.GetInt("ty") == 0 && fighter.SuperAmmo == fighter.Hero.SuperWeapon.FullLoad) slot = 0;
        if (!fighter.Shots.Fires(fighter.Hero.Weapons[slot], Now))
        {
            match.Room.World.Disbelieved?.Invoke("a shot of " + fighter.Hero.Weapons[slot].Id);
            return;
        }
        fighter.Tally.Shots++;
        if (slot == 1) UseSuper(fighter);
        // Everybody but the program that fired draws the shot.
        var seen = new WeaponAnimation(shot) { playerId = fighter.Id };
        match.Room.SendToAll(AcsContract.BULLET_FIRE, seen.ToSFS().PutInt("ty", shot.GetInt("ty")), sender.Visitor);
    }

    public void TakeWeapon(Fighter fighter, int slot)
    {
        if (!fighter.CanAct || slot < 0 || slot >= fighter.Hero.Weapons.Count) return;
        WeaponNumbers weapon = fighter.Hero.Weapons[slot];
        if (slot == 1 && fighter.SuperAmmo <= 0)
        {
            if (fighter.Power < fighter.Hero.Gun.RequiredPower) return;
            fighter.SuperAmmo = weapon.FullLoad;
            fighter.Tally.SuperUsed++;
            SetPower(fighter, 0);
            State.Set(fighter.Actor, Types.AMMO, new Ammo(weapon.FullLoad, weapon.FullLoad), "1");
        }
        else if (slot == 0) PutSuperAway(fighter);
        State.Set(fighter.Actor, Types.CURRENT_WEAPON, new CurrentWeapon(weapon.Id, slot));
    }

    /// <summary>He stands outside the circle, or in it again.</summary>
    public void Expose(Fighter fighter, bool isVulnerable)
    {
        if (fighter.IsVulnerable == isVulnerable) return;
        fighter.IsVulnerable = isVulnerable;
        State.Set(fighter.Actor, Types.PLAYER_ISVULNERABLE, new PlayerVulnerable { isVulnerable = isVulnerable });
    }

    /// <summary>The figure of somebody who is cut off defends itself in the program of a friend, which tells only its hits.</summary>
    public void HitOfAbsent(Fighter shooter, Fighter victim)
    {
        if (!Hit(shooter, victim) && shooter.Shots.Fires(shooter.Hero.Gun, Now)) Hit(shooter, victim);
    }

    /// <summary>A bullet met somebody, says the program that fired it; answers whether there was one.</summary>
    public bool Hit(Fighter shooter, Fighter victim, string weaponId = "")
    {
        if (!match.IsFighting || shooter.SquadId == victim.SquadId || shooter.IsOut) return false;
        // Bullets in the air still count when their owner is knocked out meanwhile.
        if (shooter.IsDead && (Now - shooter.DiedAt).TotalSeconds > kSurvivesOwnDeath) return false;
        if (shooter.Shots.Hit(shooter.Hero.Gun, weaponId, Now) is not { } weapon) return false;
        if (!Reaches(shooter, weapon, victim.Position)) return true;
        shooter.Tally.HitsMade++;
        bool isSuper = weapon != shooter.Hero.Gun;
        if (Hurt(victim, weapon.Damage, shooter, PlayerHealth.Type.Bullet, isSuper) && !isSuper) Charge(shooter, weapon.PowerGained);
        return true;
    }

    /// <summary>His bullets fly so far, by what the room knows of his place.</summary>
    public bool Reaches(Fighter shooter, WeaponNumbers weapon, Vector2 place) =>
        Vector2.Distance(shooter.Position, place) <= weapon.Range * kFlight + (float)Rules.Hits.ReachTolerance;

    /// <summary>Takes health; answers whether it could.</summary>
    public bool Hurt(Fighter victim, int damage, Fighter? by, PlayerHealth.Type reason, bool isSuper = false)
    {
        if (!match.IsFighting || victim.IsDead || victim.IsOut || damage <= 0 || Now < victim.InvincibleUntil) return false;
        if (victim.PowerUp.Shield > 0 && reason != PlayerHealth.Type.Storm)
        {
            int taken = Math.Min(victim.PowerUp.Shield, damage);
            victim.PowerUp.Shield -= taken;
            damage -= taken;
            if (victim.PowerUp.Shield == 0) match.PowerUps.End(victim);
            if (damage == 0) return true;
        }
        int lost = Math.Min(victim.Health, damage);
        victim.Health -= lost;
        victim.HurtAt = Now;
        victim.Tally.DamageTaken += lost;
        if (by is not null && by != victim)
        {
            by.Tally.DamageDealt += lost;
            victim.HurtBy[by] = Now;
        }
        // The hit comes before the health, or programs show no effect of it.
        if (reason == PlayerHealth.Type.Bullet)
            State.Set(victim.Actor, Types.BULLET_HIT_RECEIVED, new BulletHitReceived { kid = by?.Id ?? "", updatedHealth = victim.Health });
        State.Set(victim.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = victim.Health, UpdateReason = reason });
        if (victim.Health > 0) return true;
        victim.LastHitWasSuper = isSuper;
        match.Fallen(victim, by, reason);
        return true;
    }

    public void Heal(Fighter fighter, double points, PlayerHealth.Type reason)
    {
        if (fighter.IsDead || fighter.IsDown || fighter.Health >= fighter.MaxHealth) return;
        fighter.HealthOwed += points;
        int whole = (int)fighter.HealthOwed;
        if (whole <= 0) return;
        fighter.HealthOwed -= whole;
        fighter.Health = Math.Min(fighter.MaxHealth, fighter.Health + whole);
        State.Set(fighter.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = fighter.Health, UpdateReason = reason });
    }

    /// <summary>A knock-out with all its credits, told as one change.</summary>
    public void KnockOut(Fighter victim, Fighter? by, PlayerHealth.Type reason, bool returns)
    {
        victim.IsDead = true;
        victim.IsDown = false;
        victim.DiedAt = Now;
        victim.Health = 0;
        victim.Tally.Deaths++;
        victim.Tally.Streak = 0;
        match.PowerUps.Lose(victim);
        if (by == victim) by = null;
        List<Fighter> helpers = [.. victim.HurtBy
            .Where(h => h.Key != by && !h.Key.IsOut && (Now - h.Value).TotalSeconds <= Rules.Score.AssistWindow).Select(h => h.Key)];
        victim.HurtBy.Clear();

        State.Set(victim.Actor, Types.PLAYER_HEALTH, new PlayerHealth { UpdateReason = reason == PlayerHealth.Type.Bullet ? reason : PlayerHealth.Type.None });
        State.Change<PlayerStats>(victim.Actor, Types.PLAYER_STATS, s =>
        {
            s.isKilled = true;
            s.killerId = by?.Id ?? "";
            s.killStreak = 0;
            s.totalDeath = victim.Tally.Deaths;
            s.assistPlayerId = string.Join(',', helpers.Select(h => h.Id));
            s.killScore = Rules.Score.Kill;
            s.assistScore = string.Join(',', helpers.Select(_ => Rules.Score.Assist));
        });
        State.Set(victim.Actor, Types.PW_PLAYER_KILL_EFFECT, EffectOn(victim, by, reason));
        foreach (Fighter helper in helpers) Assist(helper);
        if (by is not null) Credit(by, victim);

        double wait = Math.Max(Rules.Respawn.BodyStays, (victim.Hero.RespawnMs > 0 ? victim.Hero.RespawnMs : Rules.Respawn.FallbackMs) / 1000.0);
        StartWait(victim, wait, returns);
        if (returns) match.HeroSwap.OfferTo(victim, wait);
    }

    /// <summary>The time that he is out for, counted from now.</summary>
    public void StartWait(Fighter fighter, double seconds, bool returns = true)
    {
        fighter.Returns?.Cancel();
        match.Room.StartTimer(fighter.Actor, Ids.RESPAWN_TIMER, seconds);
        fighter.Returns = match.Room.Later.MoveOnAfter(seconds, () =>
        {
            match.HeroSwap.Withdraw(fighter);
            // When his timer goes, programs put him on his feet: after the last word he would stand there without health.
            if (match.HasEnded) return;
            // Without lives only the timer goes: that is how the program learns to leave the kill cam.
            if (returns) Return(fighter);
            else State.Drop(fighter.Actor, Types.TIMER, Ids.RESPAWN_TIMER);
        });
    }

    public void MakeInvincible(Fighter fighter, double seconds, string timer)
    {
        fighter.InvincibleUntil = Now + TimeSpan.FromSeconds(seconds);
        match.Room.StartTimer(fighter.Actor, timer, seconds);
        match.Room.Later.After(seconds, () => State.Drop(fighter.Actor, Types.TIMER, timer));
    }

    public void Hide(Fighter fighter, bool isHidden)
    {
        if (isHidden && !IsAtBush(fighter)) return;
        if (isHidden && !fighter.IsHidden) fighter.HiddenSince = Now;
        fighter.IsHidden = isHidden;
        State.Set(fighter.Actor, Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = isHidden });
    }

    /// <summary>The program says when a figure touches a bush; whether there is one, the map knows.</summary>
    bool IsAtBush(Fighter fighter) => match.Map.Bushes.Any(b => b.Area.Grown(2).Contains(fighter.Position));

    public void SetPower(Fighter fighter, float power)
    {
        fighter.Power = power;
        State.Change<SuperWeaponProgress>(fighter.Actor, Types.SUPER_WEAPON_PROGRESS, p => p.UpdateCurrentPower(power));
    }

    public void Charge(Fighter fighter, float by)
    {
        if (!fighter.CanCharge) return;
        float full = fighter.Hero.Gun.RequiredPower;
        SetPower(fighter, Math.Min(full, fighter.Power + by));
        if (fighter.Power >= full) fighter.Tally.SuperCharged++;
    }

    /// <summary>Once a second, health comes back to those who hide or rest.</summary>
    public void Step()
    {
        double passed = (Now - mHealedAt).TotalSeconds;
        if (passed < 1) return;
        mHealedAt = Now;
        passed = Math.Min(passed, 5);
        foreach (Fighter fighter in match.Fighters)
        {
            // A bush heals nobody who has left it without a word.
            if (fighter.IsHidden && !IsAtBush(fighter)) Hide(fighter, false);
            if (!fighter.CanAct) continue;
            if (fighter.HealsPerSecond > 0) HealByHeart(fighter, passed);
            if (fighter.IsHidden && (Now - fighter.HiddenSince).TotalSeconds >= Rules.Health.BushHealAfter)
                Heal(fighter, fighter.Hero.Regen * passed, PlayerHealth.Type.Grass);
            else if ((Now - fighter.HurtAt).TotalSeconds >= Rules.Health.RestHealAfter)
                Heal(fighter, fighter.MaxHealth * Rules.Health.RestHealShare * passed, PlayerHealth.Type.None);
        }
    }

    /// <summary>A heart gives what it holds and no more, however the seconds fall.</summary>
    void HealByHeart(Fighter fighter, double seconds)
    {
        double points = Math.Min(fighter.HealingLeft, fighter.HealsPerSecond * seconds);
        fighter.HealingLeft -= points;
        if (fighter.HealingLeft <= 0) fighter.HealsPerSecond = 0;
        Heal(fighter, points, PlayerHealth.Type.None);
    }

    /// <summary>What is left of it turns back into charge.</summary>
    void PutSuperAway(Fighter fighter)
    {
        if (fighter.SuperAmmo <= 0) return;
        SetPower(fighter, fighter.Hero.Gun.RequiredPower * fighter.SuperAmmo / fighter.Hero.SuperWeapon.FullLoad);
        fighter.SuperAmmo = 0;
    }

    void UseSuper(Fighter fighter)
    {
        WeaponNumbers weapon = fighter.Hero.SuperWeapon;
        fighter.SuperLandings += weapon.BulletsAUse;
        fighter.SuperAmmo = Math.Max(0, fighter.SuperAmmo - weapon.RoundsAUse);
        State.Set(fighter.Actor, Types.AMMO, new Ammo(fighter.SuperAmmo, weapon.FullLoad), "1");
        if (fighter.SuperAmmo == 0) TakeWeapon(fighter, 0);
    }

    void Return(Fighter fighter)
    {
        if (fighter.IsOut) return;
        PutSuperAway(fighter);
        float charged = (float)Rules.Super.KeptOnDeath * fighter.Power / fighter.Hero.Gun.RequiredPower;
        bool swaps = fighter.NextHero is not null;
        if (fighter.NextHero is { } next)
        {
            fighter.Hero = next;
            fighter.NextHero = null;
        }
        fighter.IsDead = false;
        fighter.ReturnedAt = Now;
        // His program was silent when he left his bush: he was out then.
        if (fighter.IsHidden) Hide(fighter, false);
        Expose(fighter, false);
        // Who is cut off or minimised has no program that brings him home: he would fall again and again where he fell first.
        if (fighter.Occupant is { IsBot: false, IsThere: false }) match.Room.PutAt(fighter.Occupant, match.HomeOf(fighter));
        fighter.HealsPerSecond = fighter.HealthOwed = 0;
        State.Drop(fighter.Actor, Types.TIMER, Ids.RESPAWN_TIMER);
        if (swaps) FighterParts.Arm(State, fighter, charged);
        else
        {
            fighter.Health = fighter.MaxHealth = fighter.Hero.Health;
            State.Set(fighter.Actor, Types.PLAYER_HEALTH, new PlayerHealth { health = fighter.Health });
            State.Set(fighter.Actor, Types.CURRENT_WEAPON, new CurrentWeapon(fighter.Hero.Gun.Id, 0));
        }
        State.Change<PlayerStats>(fighter.Actor, Types.PLAYER_STATS, s => s.isKilled = false);
        MakeInvincible(fighter, Rules.Respawn.Invincible, Ids.RESPAWN_INVINCIBLE_TIMER);
    }

    void Assist(Fighter helper)
    {
        helper.Tally.Assists++;
        State.Change<PlayerStats>(helper.Actor, Types.PLAYER_STATS, s => s.totalAssist = helper.Tally.Assists);
        if (Rules.Score.Assist > 0) match.AddScore(helper, Rules.Score.Assist);
    }

    void Credit(Fighter killer, Fighter victim)
    {
        killer.Tally.Kills++;
        killer.Tally.BestStreak = Math.Max(killer.Tally.BestStreak, ++killer.Tally.Streak);
        if (victim.LastHitWasSuper) killer.Tally.SuperKills++;
        else killer.Tally.PrimaryKills++;
        State.Change<PlayerStats>(killer.Actor, Types.PLAYER_STATS, s =>
        {
            s.totalKill = killer.Tally.Kills;
            s.killCount = killer.Tally.Kills;
            s.killStreak = killer.Tally.Streak;
        });
        match.AddScore(killer, Rules.Score.Kill);
    }

    /// <summary>What the fallen one sees, and the killer too when it was something special between the two.</summary>
    PumbleWarPlayerKillEffect EffectOn(Fighter victim, Fighter? by, PlayerHealth.Type reason)
    {
        if (by is null)
            return new PumbleWarPlayerKillEffect
            {
                killEffectStatus = reason == PlayerHealth.Type.Storm ? PumbleWarPlayerKillEffectStatus.STORMKILL : PumbleWarPlayerKillEffectStatus.NORMALKILL,
            };
        bool isRevenge = by.BeatenBy.GetValueOrDefault(victim) >= Rules.Score.Domination;
        by.BeatenBy.Remove(victim);
        int beaten = victim.BeatenBy[by] = victim.BeatenBy.GetValueOrDefault(by) + 1;
        bool dominates = beaten == Rules.Score.Domination;
        if (isRevenge) by.Tally.Revenges++;
        if (dominates) by.Tally.Dominations++;
        if (isRevenge || dominates)
            State.Set(by.Actor, Types.PW_PLAYER_KILL_EFFECT, new PumbleWarPlayerKillEffect
            {
                opponentPlayerId = victim.Id,
                killEffectStatus = isRevenge ? PumbleWarPlayerKillEffectStatus.REVENGEKILL : PumbleWarPlayerKillEffectStatus.DOMINATIONKILL,
            });
        return new PumbleWarPlayerKillEffect
        {
            opponentPlayerId = by.Id,
            killEffectStatus = isRevenge ? PumbleWarPlayerKillEffectStatus.REVENGEBY
                : dominates ? PumbleWarPlayerKillEffectStatus.DOMINATIONBY
                : PumbleWarPlayerKillEffectStatus.NORMALKILL,
            WeaponSlot = reason == PlayerHealth.Type.Grenade ? -1 : victim.LastHitWasSuper ? 1 : 0,
        };
    }
}
