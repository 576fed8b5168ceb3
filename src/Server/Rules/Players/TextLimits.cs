using System.Text.Json;

namespace Server;

/// <summary>How many characters players may write. Clients read the same settings.</summary>
public sealed class TextLimits(GameContent content)
{
    readonly JsonElement _settings = content.Config("jsons/gamesettings").GetProperty("gamesettings")[0];

    public int Name => _settings.GetProperty("nm_len").GetInt32();

    /// <summary>Largest number of characters in a message of the text chat. In rooms, <see cref="LobbyRules.ChatRules"/> applies instead.</summary>
    public int Line => _settings.GetProperty("ctchlmt").GetInt32();
}
