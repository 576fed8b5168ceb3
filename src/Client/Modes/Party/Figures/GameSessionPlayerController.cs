using Protocol.Rooms;

namespace Client;

/// <summary>Creates the figures of all players in the room, and knows the local player's.</summary>
public sealed class GameSessionPlayerController : Component
{
    [Field] Template playerTemplate = null!;

    public DPGPlayerController? mainPlayer { get; private set; }

    public void InitGame(State room)
    {
        foreach (var player in room.Players()) AddPlayer(player);
        // A spectator also walks about, but only they see their figure.
        if (PartyRoom.IsWatching) AddPlayer(PartyRoom.Me!);
    }

    void AddPlayer(Actor player)
    {
        var figure = playerTemplate.Make().Get<DPGPlayerController>()!;
        figure.PlayerId = player.Id;
        figure.mainPlayer = player.IsMe();
        if (!player.IsSpectator()) GameManager.GetInstance().GameObjectData.DPGPlayersDict[player.Id] = figure;
        if (figure.mainPlayer) mainPlayer = figure;
        figure.SpawnAt(DPGGameManager.GetPlayerSpawnPositionFor(player), withAnimation: false);
    }
}
