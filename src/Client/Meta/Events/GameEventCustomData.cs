/*
 * Carries the settings of one event, read from JSON. GameEventEntryDetail parses them from its
 * entry's data when eventCustomData is first read and then keeps the object, so its readers share
 * one instance. The attributes fix the names used in the JSON, while the members marked as ignored
 * are computed from the others.
 */
using System.Text.Json.Serialization;
using Client;
using Protocol;
using Protocol.Rooms;

namespace VelMora.Core;

/// <summary>Settings of a game event: images, map, mode, entry fee, rewards and tutorial.</summary>
public sealed class GameEventCustomData
{
    public const string urlKey = "url";

    /// <summary>
    /// EventCheck looks up "stile", "ltile", "det_img" and "btn_img" by these JSON names. A name
    /// changed only here would leave its check without a key to find, and it would pass silently.
    /// </summary>
    [JsonPropertyName("stile")] public string? smallTileBGImg { get; set; }
    [JsonPropertyName("ltile")] public string? eventTileBgImg { get; set; }
    [JsonPropertyName("ltile_h")] public string? eventTileHighlightImg { get; set; }
    [JsonPropertyName("shw_txt")] public bool ShowTileText { get; set; }
    [JsonPropertyName("animtile")] public string? animTileBGAddress { get; set; }
    [JsonPropertyName("det_img")] public string? detailScreenBGImg { get; set; }
    [JsonPropertyName("lead_img")] public string? leaderboardScreenBGImg { get; set; }
    /// <summary>
    /// Null means that the event is free: GameEventEntryDetail.IsFree tests just for null, so a fee
    /// with value 0 doesn't count as free.
    /// </summary>
    [JsonPropertyName("fee")] public GameElementCurrency? eventFee { get; set; }
    [JsonPropertyName("rew")] public List<GameElementCurrency>? rewards { get; set; }
    [JsonPropertyName("ul")] public List<string>? unlocked { get; set; }
    [JsonPropertyName("disp_ul")] public List<string>? unlockedToDisplay { get; set; }
    [JsonPropertyName("rew_winners")] public Dictionary<string, object?>? WinnerData { get; set; }
    [JsonPropertyName("grey_out")] public bool GreyOutEvent { get; set; }
    [JsonPropertyName("tut")] public bool IsTutorialAvaiable { get; set; }
    /// <summary>
    /// The initial value remains when the JSON has no "map" key.
    /// </summary>
    [JsonPropertyName("map")] public int Map { get; set; } = (int)GameMap.SQUID_ROYALE;
    [JsonPropertyName("mode")] public int Mode { get; set; } = 5; // Squid Island. Only certain files may use the constants of GameMode.
    [JsonPropertyName("sdet")] public bool ShowDetailPopup { get; set; }
    [JsonPropertyName("tutUrl")] public string TutorialUrl { get; set; } = "";
    [JsonPropertyName("det")] public GameEventPopupData? PopupDetails { get; set; }
    [JsonPropertyName("tutorial")] public GameEventTutorial? GameEventTutorial { get; set; }
    [JsonPropertyName("ver")] public float VersionSupported { get; set; }
    [JsonPropertyName("lb")] public Dictionary<string, object?>? Lobby { get; set; }
    [JsonPropertyName("showEvent")] public bool ShowEvent { get; set; }
    [JsonPropertyName("showEventOnHomeScreen")] public bool showEventOnHomeScreen { get; set; }
    [JsonPropertyName("btn_img")] public string? ButtonImage { get; set; }
    /// <summary>
    /// Key of a text, not the text itself. GameEventEntryDetail.Place shows the text of ModeInfo
    /// instead if this one reads the same as the event's title.
    /// </summary>
    [JsonPropertyName("MapName")] public string? MapName { get; set; }
    [JsonPropertyName("ModeInfo")] public string? ModeInfo { get; set; }
    [JsonPropertyName("PlayerInfo")] public string? PlayerInfo { get; set; }
    [JsonPropertyName("defaultMode")] public bool DefaultMode { get; set; }
    [JsonPropertyName("optionMode")] public bool OptionMode { get; set; }
    [JsonPropertyName("RandomChance")] public float RandomChance { get; set; }
    /// <summary>
    /// Used by ModeIcon only while iconUrl is null or empty: the key "race" gives the image name
    /// "event_race".
    /// </summary>
    [JsonPropertyName("iconKey")] public string? iconKey { get; set; }
    [JsonPropertyName("iconUrl")] public string? iconUrl { get; set; }

    /// <summary>Web address or name of the event's icon.</summary>
    [JsonIgnore] public string ModeIcon => string.IsNullOrEmpty(iconUrl) ? "event_" + iconKey : iconUrl;

    [JsonIgnore] public string? LobbyAsJsonStr => Lobby is { Count: > 0 } ? Json.Write(Lobby) : null;

    /// <summary>
    /// Gives "" if there is no winner data or no such key, but null if the value isn't a string, so
    /// callers must handle both.
    /// </summary>
    public string? GetWinnersUrl() => WinnerData?.TryGetValue(urlKey, out var url) == true ? url as string : "";
}
