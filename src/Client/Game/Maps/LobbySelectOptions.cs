namespace Client;

/// <summary>The maps and modes that the host of a lobby may choose from.</summary>
public sealed class LobbySelectOptions
{
    public List<QZMapSelectionUIDetails> mapDetails { get; set; } = [];
    public List<ModeSelectionUIDetails> modeDetails { get; set; } = [];
}
