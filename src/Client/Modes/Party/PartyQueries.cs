/*
 * Extends GameManager with tests for the current game and lookups of figures by player id; without
 * a local player, the lookup of one's own figure passes on a null id.
 */
namespace Client;

/// <summary>Queries about the current Pool Party game and its figures.</summary>
public static class PartyQueries
{
    extension(GameManager game)
    {
        public bool IsFloorIsLava => game.CurrentDPGMiniGameId == DPGGameManager.FloorIsLavaId;
        public bool IsGoForGold => game.CurrentDPGMiniGameId == DPGGameManager.CoinFrenzyId;
        public Component? GetMyDPGPlayerController() => game.GetDPGPlayerController(game.GameData.State.MyPlayer()?.Id);
        public Component? GetDPGPlayerController(string? playerId) => PlayerControl.Find(game.GameObjectData.DPGPlayersDict, playerId);
    }
}
