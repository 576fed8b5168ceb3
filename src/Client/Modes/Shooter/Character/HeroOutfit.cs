/*
 * Builds a hero from what the room reports about an actor and puts it on that actor's character.
 * BuildPlayerHero creates the hero and overwrites its numbers with the room's; Wear hands the
 * result to the character's configurator, avatar and animator, and Apply does both in turn. Hold
 * changes only skin and weapon, so it relies on the look that an earlier Wear stored.
 * SetCameraSize is separate and fits the main camera to a weapon.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Turns a character into the hero that he plays: looks, numbers and weapons.</summary>
static class HeroOutfit
{
    const string kOldFirstHero = "1", kFirstHero = "IGS-1-1";

    static GameManager Game => GameManager.GetInstance();

    /// <summary>
    /// Returns null if the actor has no hero data or the hero can't be built; Apply then leaves the
    /// character as it is.
    /// </summary>
    public static IPlayerHero? BuildPlayerHero(Actor actor)
    {
        if (actor.GetHeroData() is not { } told) return null;
        // The id "1" is looked up as "IGS-1-1"; other ids pass unchanged.
        string id = told.heroAvatarId == kOldFirstHero ? kFirstHero : told.heroAvatarId;
        if (Game.HeroManager?.BuildPlayerHero(id, told.heroSkinId, null) is not { } hero) return null;
        Set(hero.CharacterStats, (StatId.HEALTH, told.health), (StatId.HEALTHREGEN, told.healthRegen), (StatId.SPEED, told.speed), (StatId.RESPAWN_TIMER, told.respawn_speed));
        // Slots arrive as text. One that isn't a whole number, or has no gun with stats, is
        // skipped, so the other weapons still get their numbers.
        foreach (var (slot, weapon) in actor.GetWeapons() ?? [])
            if (int.TryParse(slot, out int number) && hero.GetEquipment(number, PlayerHeroExtensions.kGun)?.WeaponStats is { } stats)
                Set(stats, (StatId.DAMAGE, weapon.Damage), (StatId.AMMO, weapon.Ammo), (StatId.INIT_AMMO_MAGS, weapon.InitAmmonInMag),
                    (StatId.MAG_SIZE, weapon.MagSize), (StatId.POWER_GAIN_PER_DMG, weapon.PowerGained), (StatId.REQ_POWER_GAIN, weapon.RequiredPowerPoints));
        return hero;
    }

    public static void Apply(Actor actor, PWInputController controls, int slot)
    {
        if (BuildPlayerHero(actor) is { } hero) Wear(hero, controls, slot);
    }

    public static void Wear(IPlayerHero hero, PWInputController controls, int slot)
    {
        controls.PlayerConfigurator.PlayerConfig = hero.ToPlayerConfig();
        controls.PlayerConfigurator.Look = hero.HeroAvatar;
        // Without a look, the avatar and animator keep what they had, but the config is still
        // applied below.
        if (hero.HeroAvatar is { } look)
        {
            controls.Avatar.Data = Content.Get<SkeletonData>(look.SkeletonId);
            controls.Avatar.Skin = look.GetSkinName(slot == 0);
            controls.Avatar.Wear(controls.Avatar.Skin);
            if (controls.Character.Animator is { } animator && Content.Get<AnimatorData>(look.AnimatorId) is { } data) animator.Data = data;
        }
        controls.PlayerConfigurator.ApplyConfig(slot);
    }

    /// <summary>The same hero with another weapon in hand.</summary>
    public static void Hold(PWInputController controls, int slot)
    {
        if (controls.PlayerConfigurator.Look is { } look) controls.Avatar.Wear(look.GetSkinName(slot == 0));
        controls.PlayerConfigurator.SetWeapon(slot);
    }

    /// <summary>Who shoots far sees far.</summary>
    public static void SetCameraSize(MMProjectileWeaponConfig? weapon)
    {
        if (weapon is null || Camera.Main is not { } camera) return;
        var settings = GameSettingsManager.ConfigDetails;
        float times = Game.Map switch
        {
            GameMap.PUMBLE_WAR or GameMap.RUMBLE_CITY => settings.PumbleWarMapCameraMultiplier,
            GameMap.MUMBAI_MAP or GameMap.MUMBAI_BR => settings.MumbaiMapCameraMultiplier,
            _ => 1,
        };
        float wanted = weapon.CameraOrthographicSize * times;
        // A size of 5 with a multiplier of 1.2 gives 6. Zero or negative sizes and differences up
        // to 0.01 start no tween.
        if (wanted > 0 && MathF.Abs(camera.Size - wanted) > 0.01f) Tween.Value(camera, camera.Size, wanted, 0.4f, size => camera.Size = size);
    }

    static void Set(IItemStats stats, params ReadOnlySpan<(string Id, float Value)> values)
    {
        foreach (var (id, value) in values) stats.SetStat(id, new Stat(id, value));
    }
}
