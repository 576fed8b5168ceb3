/*
 * Joins the hero, weapon and bullet tables into one kit per hero, and copies a kit's numbers onto
 * a gun. The first use of All runs Read, which looks up each hero's first weapon and that weapon's
 * bullet by id; later uses share the same array. Arm reads the kept JSON elements anew for each
 * gun, so a key that only Arm needs is missed only when a gun is armed.
 */
using System.Text.Json;
using Engine;

namespace Arena;

/// <summary>A hero and their first weapon, with the numbers from the tables.</summary>
sealed record FighterKit(string Id, string Name, string Skin, int Health, float Speed, JsonElement Weapon, JsonElement Bullet, float BulletSpeed)
{
    /// <summary>
    /// Stays null if Read throws, so the next use of All tries again.
    /// </summary>
    static FighterKit[]? sAll;

    public static FighterKit[] All => sAll ??= Read();

    /// <summary>Gives a weapon the damage, rate of fire, magazine and other values of this hero's weapon.</summary>
    public void Arm(FighterGun weapon)
    {
        weapon.Damage = Int(Bullet, "dmg");
        weapon.Size = Float(Bullet, "sze");
        weapon.DelayBeforeUse = Float(Weapon, "dlbf");
        weapon.TimeBetweenUses = Float(Weapon, "tbu");
        weapon.BurstLength = Int(Weapon, "bl");
        weapon.BurstTimeBetweenShots = Float(Weapon, "btbs");
        weapon.ProjectilesPerShot = Int(Weapon, "pps");
        weapon.Spread = Float(Weapon.GetProperty("spread"), "z");
        weapon.RandomSpread = Weapon.GetProperty("rspread").GetBoolean();
        weapon.RecoilForce = Float(Weapon, "rcfr");
        weapon.MagazineSize = Int(Weapon, "mag");
        weapon.AmmoLoaded = weapon.MagazineSize;
        weapon.AmmoPerShot = Int(Weapon, "amps");
        weapon.ReloadTime = Float(Weapon, "rlt");
        weapon.QuickReloadTime = Float(Weapon, "qrld");
        weapon.QuickReload = true;
        weapon.BulletSpeed = BulletSpeed;
        weapon.BulletLifetime = Float(Bullet, "life");
        weapon.LaserDistance = weapon.Range; // The range follows from the speed and lifetime above.
    }

    static FighterKit[] Read()
    {
        // Throws if two rows have the same id.
        var weapons = Table("zor_weapons", "weapons").ToDictionary(w => Text(w, "id"));
        var bullets = Table("zor_bullets", "bullets").ToDictionary(b => Text(b, "blid"));
        var speedUnit = Float(Json("rules/shooter").GetProperty("weapon"), "bulletUnitsPerSecond");
        return [.. Table("heros", "heros").Select(hero =>
        {
            // Only the first id in wpids counts; an empty list or an id without a weapon row
            // throws.
            var weapon = weapons[hero.GetProperty("wpids")[0].GetString()!];
            var bullet = bullets[Text(weapon, "blid")];
            return new FighterKit(
                Id: Text(hero, "id"), Name: Text(hero, "hnm"), Skin: Text(hero, "sknm"), Health: Int(hero, "hlt"), Speed: Float(hero, "spd"),
                weapon, bullet, BulletSpeed: Float(bullet, "spd") * speedUnit);
        })];
    }

    static IEnumerable<JsonElement> Table(string file, string name) => Json($"jsons/{file}").GetProperty(name).EnumerateArray();
    /// <summary>
    /// The document isn't disposed, because the kits' elements still read from it in Arm.
    /// </summary>
    static JsonElement Json(string file) => JsonDocument.Parse(Content.Text(file) ?? throw new FileNotFoundException(file)).RootElement;

    static string Text(JsonElement of, string key) => of.GetProperty(key).GetString()!;
    /// <summary>
    /// Throws for a number with a fraction, such as 2.5.
    /// </summary>
    static int Int(JsonElement of, string key) => of.GetProperty(key).GetInt32();
    static float Float(JsonElement of, string key) => of.GetProperty(key).GetSingle();
}
