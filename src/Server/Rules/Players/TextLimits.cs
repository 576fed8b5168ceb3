using System.Text.Json;

namespace Server;

/// <summary>How much players may write. Their games read the same settings, so that nobody types what is refused here.</summary>
public sealed class TextLimits(GameContent content)
{
    readonly JsonElement _settings = content.Config("jsons/gamesettings").GetProperty("gamesettings")[0];

    public int Name => _settings.GetProperty("nm_len").GetInt32();

    /// <summary>A line to a friend; in a room <see cref="LobbyRules.ChatRules"/> holds.</summary>
    public int Line => _settings.GetProperty("ctchlmt").GetInt32();
}
