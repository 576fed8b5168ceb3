namespace Protocol.Rooms;

/// <summary>Name and looks of a player of either kind of room.</summary>
public interface IAvatar
{
    string DisplayName { get; }
    string HeroId { get; }
    int Color { get; }
    bool IsHeroEquipped();
    string SkinId { get; }
}
