/*
 * Looks up a squad's colour, name and sign, with a fallback for each: white, an empty term in
 * place of the animal, and the plain sign.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Colour, name and sign of a royale's squad.</summary>
static class SquadBattleRoyalInfo
{
    const string kPlainSign = "mode_squad_royale";

    public static Color ColorOf(Squad? squad) => squad is { ColorName.Length: > 0 } ? Util.GetColor(squad.ColorName) : Color.White;
    public static string NameOf(Squad? squad) => $"{ScriptLocalization.Get("SQUAD")} {ScriptLocalization.Get(squad?.AnimalName ?? "")}";
    public static Sprite? SignOf(string? squadId) => Content.Get<Sprite>($"squad_{squadId}") ?? Content.Get<Sprite>(kPlainSign);
}
