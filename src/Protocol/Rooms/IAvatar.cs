namespace Protocol.Rooms;

/// <summary>Name and outfit of a player, in both kinds of room.</summary>
public interface IAvatar
{
    string DisplayName { get; }
    string HeroId { get; }
    int Color { get; }
    bool IsHeroEquipped();
    string SkinId { get; }
}
