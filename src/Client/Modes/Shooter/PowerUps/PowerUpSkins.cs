using Protocol.Rooms;

namespace Client;

/// <summary>The looks and names of all types of power-up.</summary>
public sealed class PowerUpSkins
{
    static PowerUpSkins? sAll;

    public static PowerUpSkins All => sAll ??= Content.Get<PowerUpSkins>(nameof(PowerUpSkins))!;

    public PWPowerUpSkinnerConfig HealthPowerUpSkinner { get; set; } = new();
    public PWPowerUpSkinnerConfig SpeedPowerUpSkinner { get; set; } = new();
    public PWPowerUpSkinnerConfig LifePowerUpSkinner { get; set; } = new();
    public PWPowerUpSkinnerConfig MushroomPowerUpSkinner { get; set; } = new();
    public PWPowerUpSkinnerConfig ShieldPowerUpSkinner { get; set; } = new();
    public PWPowerUpSkinnerConfig AmmoPowerUpSkinner { get; set; } = new();
    public PWPowerUpSkinnerConfig SuperPowerUpSkinner { get; set; } = new();
    public PWPowerUpSkinnerConfig GrenadePowerUpSkinner { get; set; } = new();
    public Color sColorGreen { get; set; }
    public Color sColorBlue { get; set; }
    public Color sColorGold { get; set; }
    public Color sColorPurple { get; set; }
    public Color sColorRed { get; set; }
    public Color sColorOrange { get; set; }
    /// <summary>Sprite of the base on which a power-up lies.</summary>
    public string DefaultPowerUpBase { get; set; } = "";

    /// <summary>Text term for the name of a power-up; empty for types without one.</summary>
    public static string NameOf(string type) => type switch
    {
        Powerup.HEALTH => "Health",
        Powerup.SHIELD => "Shield",
        Powerup.SPEED => "Speed",
        Powerup.AMMO => "Ammo",
        Powerup.MUSHROOM => "Giant",
        Powerup.EXTRA_LIFE => "Extra life",
        _ => "",
    };

    public PWPowerUpSkinnerConfig? Of(string? type) => type switch
    {
        Powerup.HEALTH => HealthPowerUpSkinner,
        Powerup.SHIELD => ShieldPowerUpSkinner,
        Powerup.SPEED => SpeedPowerUpSkinner,
        Powerup.AMMO => AmmoPowerUpSkinner,
        Powerup.SUPERWEAPON => SuperPowerUpSkinner,
        Powerup.MUSHROOM => MushroomPowerUpSkinner,
        Powerup.EXTRA_LIFE => LifePowerUpSkinner,
        Powerup.GRENADE => GrenadePowerUpSkinner,
        _ => null,
    };

    /// <summary>How a power-up looks on the map, where mystery power-ups all look the same. Null for types that only have the usual glow there.</summary>
    public PWPowerUpSkinnerConfig? OnTheMap(string? type) => type switch
    {
        // Mystery power-ups borrow the look of the super weapon.
        Powerup.MUSHROOM or Powerup.EXTRA_LIFE => SuperPowerUpSkinner,
        Powerup.SUPERWEAPON or Powerup.GRENADE => null,
        _ => Of(type),
    };

    /// <summary>Glow colour of the button while it holds the power-up; null to use the glow colour of the skin.</summary>
    public Color? GlowOf(string type) => type switch
    {
        Powerup.HEALTH or Powerup.GRENADE => sColorGreen,
        Powerup.SHIELD => sColorBlue,
        Powerup.SPEED => sColorGold,
        Powerup.AMMO => sColorPurple,
        Powerup.MUSHROOM => sColorRed,
        Powerup.EXTRA_LIFE => sColorOrange,
        _ => null,
    };
}
