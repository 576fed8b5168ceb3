namespace Client;

/// <summary>Statistics and favourites in a profile.</summary>
public enum PlayerProfileInfoType
{
    ePumbleWin, ePumbleTaskCompletes, eGhostTaskCompletes, eDevilWin, eDevilKills, eDevilSabotages, eFavOutfit, eFavColor, eFavMode, eFavMap,
}
