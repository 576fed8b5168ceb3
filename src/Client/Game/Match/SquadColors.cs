/*
 * Maps a squad id to a fixed colour through separate palettes, which all fall back to one default
 * for a null or unlisted id.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The squads' colours, as hexadecimal RGB codes or as a <see cref="Color"/>.</summary>
public static class SquadColors
{
    const string kDefaultColor = "2AB6FF";

    extension(GameManager)
    {
        // SQUADB gets the default 2AB6FF here, but 2897FF from GetSquardColorCode.
        public static string GetPumbleWarSquardColorCode(string? squadId) => squadId == Ids.SQUADR ? "FF417F" : kDefaultColor;

        public static string GetPumbleWarSquardLiteColorCode(string? squadId) => squadId switch
        {
            Ids.SQUADR => "ffb1cb",
            Ids.SQUADB => "b8e7ff",
            _ => kDefaultColor,
        };

        public static string GetSquardColorCode(string? squadId) => squadId switch
        {
            Ids.SQUADG => "64B932",
            Ids.SQUADO => "EB6B12",
            Ids.SQUADP => "E817E6",
            Ids.SQUADB => "2897FF",
            _ => kDefaultColor,
        };

        // The null result of a code that can't be parsed would throw here, so keep each code above
        // parseable.
        public static Color GetSquardColor(string? squadId) => Color.Parse(GameManager.GetSquardColorCode(squadId))!.Value;
    }
}
