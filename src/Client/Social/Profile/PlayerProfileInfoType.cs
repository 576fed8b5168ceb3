namespace Client;

/// <summary>The figures and favourites of a profile.</summary>
public enum PlayerProfileInfoType
{
    ePumbleWin, ePumbleTaskCompletes, eGhostTaskCompletes, eDevilWin, eDevilKills, eDevilSabotages, eFavOutfit, eFavColor, eFavMode, eFavMap,
}
