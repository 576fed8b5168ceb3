namespace Client;

/// <summary>The maps among which a player may choose.</summary>
public sealed class GameMapOptions
{
    public List<QZMapSelectionUIDetails> mapDetails = [];
}
