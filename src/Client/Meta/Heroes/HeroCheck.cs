/*
 * Cross-checks the hero and weapon configuration against the rest of the content and returns the
 * mismatches as lines of text. FindProblems parses four config files, indexes weapons and bullets
 * by id, then runs FindHeroFaults over the heroes and FindWeaponFaults over the weapons. The
 * latter also follows a weapon to its bullet, its template and its area in the shooter rules. The
 * local functions are iterators that share the lookups, so the checks run only while the caller
 * enumerates the result.
 */
using System.Xml.Linq;

namespace Client;

/// <summary>Checks the data of heroes and their weapons.</summary>
sealed class HeroCheck : IChecksContent
{
    const string kHeroes = "jsons/heros", kLevels = "jsons/herolevels", kWeapons = "jsons/zor_weapons", kBullets = "jsons/zor_bullets";

    public IEnumerable<string> FindProblems()
    {
        // The files refer to one another, so one that can't be read ends the check with a single
        // message instead of a fault for each reference into it.
        if (Read<HeroCollectionData>(kHeroes) is not { } heroes || Read<HeroLevelConfiguration>(kLevels) is not { } levels
            || Read<Configurations.Heros.WeaponConfiguration>(kWeapons) is not { } weaponFile || Read<BulletConfiguration>(kBullets) is not { } bulletFile)
            return ["The heroes and their weapons can't be read"];
        // A lookup accepts duplicate ids, where a dictionary would throw, and gives an empty
        // sequence for an unknown id.
        var weapons = weaponFile.Weapons.ToLookup(weapon => weapon.Id);
        var bullets = bulletFile.Bullets.ToLookup(bullet => bullet.Bid);
        return heroes.Heros.SelectMany(FindHeroFaults).Select(fault => $"content/config/{kHeroes}.json: {fault}")
            .Concat(weaponFile.Weapons.SelectMany(FindWeaponFaults).Select(fault => $"content/config/{kWeapons}.json: {fault}"));

        IEnumerable<string> FindHeroFaults(HeroData hero)
        {
            string skin = new HeroAvatar(hero, skinData: null).DefaultSkinName;
            // A missing skeleton gives null, which also differs from true, so it is reported with
            // the same message as a missing skin.
            if (Content.Get<SkeletonData>(hero.skeletonId)?.Skins.Contains(skin) != true) yield return $"{hero.Id} can't look like {skin}";
            if (levels.GetHeroLevel(hero.BaseId, hero.Level) is null) yield return $"{hero.Id} has no level {hero.Level} in {kLevels}.json";
            if (Content.Text($"jsons/{hero.BaseId}") is null) yield return $"{hero.Id} has no file of upgrades, jsons/{hero.BaseId}.json";
            if (hero.WeaponIds is not [_, _]) yield return $"{hero.Id} needs two weapons, a gun and a super weapon";
            // A null list was reported by the pattern above, and here it simply has nothing to
            // loop over.
            foreach (string weapon in hero.WeaponIds ?? [])
                if (!weapons.Contains(weapon)) yield return $"{hero.Id} has the weapon {weapon}, which is not in {kWeapons}.json";
            foreach (string fault in FindItemFaults(hero.Id).Concat(FindItemFaults(hero.UnlockKey))) yield return fault;
        }

        IEnumerable<string> FindWeaponFaults(WeaponData weapon)
        {
            if (Content.Get<Template>(weapon.Wid) is null) yield return $"{weapon.Id} has no look, content/objects/{weapon.Wid}.xml";
            if (Content.Get<Sprite>(weapon.icon) is null) yield return $"{weapon.Id} has no picture {weapon.icon}";
            foreach (string fault in FindBulletFaults(weapon).Concat(FindItemFaults(weapon.Id))) yield return fault;
        }

        IEnumerable<string> FindBulletFaults(WeaponData weapon)
        {
            // If several bullets share the id, the first one counts.
            if (bullets[weapon.BulletId].FirstOrDefault() is not { } bullet)
            {
                yield return $"{weapon.Id} shoots {weapon.BulletId}, which is not in {kBullets}.json";
                yield break;
            }
            // The comparison below relies on this name, so a bullet without a picture ends the
            // check of the weapon's shot here.
            if (Content.Get<Sprite>(bullet.IconSpriteName) is null)
            {
                yield return $"{bullet.Bid} has no picture {bullet.IconSpriteName}";
                yield break;
            }
            if (FindLook(weapon) is not { } look) yield break;
            if (look.Bullet != bullet.IconSpriteName) yield return $"{weapon.Id} shoots {look.Bullet}, but {bullet.Bid} looks like {bullet.IconSpriteName}";
            // A weapon in no area yields the default pair, whose null key becomes "". It then
            // matches only a template that sets no area either.
            string hitArea = MatchRules.Of<ShooterRules>().Areas.FirstOrDefault(area => area.Value.Weapons.Contains(weapon.Id)).Key ?? "";
            if (!look.Area.Equals(hitArea, StringComparison.OrdinalIgnoreCase))
                yield return $"{weapon.Id} leaves \"{look.Area}\" where it hits, but \"{hitArea}\" by the areas of content/rules/shooter.json";
        }
    }

    /// <summary>The bullet image and the area effect that are set in the weapon's template.</summary>
    static (string Bullet, string Area)? FindLook(WeaponData weapon)
    {
        // Null means that there is no template or no ShooterWeapon element in it, and the caller
        // then skips the comparison. A missing attribute gives "" instead, which is still
        // compared.
        if (Content.Text($"objects/{weapon.Wid}") is not { } file) return null;
        if (XDocument.Parse(file).Descendants("ShooterWeapon").FirstOrDefault() is not { } gun) return null;
        return ((string?)gun.Attribute("mBullet") ?? "", (string?)gun.Attribute("mArea") ?? "");
    }

    static IEnumerable<string> FindItemFaults(string id)
    {
        if (GameElementManager.GetGameElementById(id) is not { } item) yield return $"{id} is no item of jsons/gameelements.json";
        else if (Texts.Find(item.ItemName) is null) yield return $"the name of {id}, {item.ItemName}, is no text";
    }

    static T? Read<T>(string file) where T : class => ConfigFile.Parse<T>(Content.Text(file));
}
