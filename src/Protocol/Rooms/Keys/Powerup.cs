namespace Protocol.Rooms;

/// <summary>The power-ups of the shooter by their type ids.</summary>
public static class Powerup
{
    public const string HEALTH = "1";
    public const string SHIELD = "2";
    public const string SPEED = "3";
    public const string AMMO = "4";
    public const string SUPERWEAPON = "5";
    public const string MUSHROOM = "6";
    public const string EXTRA_LIFE = "7";
    public const string GRENADE = "8";
}
