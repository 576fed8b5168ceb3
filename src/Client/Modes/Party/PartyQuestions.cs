/*
 * Lets callers ask GameManager which game is running and whose figure is whose; figures come back
 * as plain components, so a caller needing DPGPlayerController has to cast them.
 */
namespace Client;

/// <summary>What the party asks about its room.</summary>
public static class PartyQuestions
{
    extension(GameManager game)
    {
        public bool IsFloorIsLava => game.CurrentDPGMiniGameId == DPGGameManager.FloorIsLavaId;
        public bool IsGoForGold => game.CurrentDPGMiniGameId == DPGGameManager.CoinFrenzyId;
        public Component? GetMyDPGPlayerController() => game.GetDPGPlayerController(game.GameData.State.MyPlayer()?.Id);
        public Component? GetDPGPlayerController(string? playerId) => PlayerControl.Find(game.GameObjectData.DPGPlayersDict, playerId);
    }
}
