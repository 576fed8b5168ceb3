using Protocol.Rooms;

namespace Client;

/// <summary>Brings everybody of the room into the arena, and knows which of them is mine.</summary>
public sealed class GameSessionPlayerController : Component
{
    [Field] Template playerTemplate = null!;

    public DPGPlayerController? mainPlayer { get; private set; }

    public void InitGame(State room)
    {
        foreach (var player in room.Players()) AddPlayer(player);
        if (PartyRoom.IsWatching) AddPlayer(PartyRoom.Me!);
    }

    void AddPlayer(Actor player)
    {
        var figure = playerTemplate.Make().Get<DPGPlayerController>()!;
        figure.PlayerId = player.Id;
        figure.mainPlayer = player.IsMe();
        if (!player.IsSpectator()) GameManager.GetInstance().GameObjectData.DPGPlayersDict[player.Id] = figure;
        if (figure.mainPlayer) mainPlayer = figure;
        figure.SpawnAt(DPGGameManager.GetPlayerSpawnPositionFor(player), false);
    }
}
