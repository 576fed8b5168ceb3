namespace Client;

/// <summary>The colours by which squads are told apart everywhere.</summary>
public static class SquadColors
{
    const string kOther = "2AB6FF";

    extension(GameManager)
    {
        public static string GetPumbleWarSquardColorCode(string? squadId) => squadId == "sR" ? "FF417F" : kOther;

        public static string GetPumbleWarSquardLiteColorCode(string? squadId) => squadId switch
        {
            "sR" => "ffb1cb",
            "sB" => "b8e7ff",
            _ => kOther,
        };

        public static string GetSquardColorCode(string? squadId) => squadId switch
        {
            "sG" => "64B932",
            "sO" => "EB6B12",
            "sP" => "E817E6",
            "sB" => "2897FF",
            _ => kOther,
        };

        public static Color GetSquardColor(string? squadId) => Color.Parse(GameManager.GetSquardColorCode(squadId))!.Value;
    }
}
