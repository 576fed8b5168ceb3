using Protocol.Rooms;

namespace Client;

/// <summary>Id and weapons of a player in the room.</summary>
public readonly struct NetworkPlayerInfo(Actor? player)
{
    public string PlayerId => player?.Id ?? "";

    public HeroWeapon? GetHeroWeapon(int slot) => player.GetWeapon(slot);
}
