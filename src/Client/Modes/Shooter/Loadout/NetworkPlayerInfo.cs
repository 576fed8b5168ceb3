using Protocol.Rooms;

namespace Client;

/// <summary>Who a player of the room is and which weapons he has.</summary>
public readonly struct NetworkPlayerInfo(Actor? player)
{
    public string PlayerId => player?.Id ?? "";

    public HeroWeapon? GetHeroWeapon(int slot) => player.GetWeapon(slot);
}
