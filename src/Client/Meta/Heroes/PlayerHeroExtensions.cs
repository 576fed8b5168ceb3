/*
 * Looks up guns by slot, giving Gun.Default for a null hero or empty slot.
 */
namespace Client;

/// <summary>Finds a hero's guns.</summary>
public static class PlayerHeroExtensions
{
    public const string kGun = "g";

    public static Gun GetWeaponEquipment(this IPlayerHero? hero, int slot) => hero?.GetEquipment(slot, kGun) is Gun gun ? gun : Gun.Default;
}
