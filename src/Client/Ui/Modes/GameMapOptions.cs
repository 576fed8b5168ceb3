namespace Client;

/// <summary>The maps that a player can choose.</summary>
public sealed class GameMapOptions
{
    public List<QZMapSelectionUIDetails> mapDetails = [];
}
