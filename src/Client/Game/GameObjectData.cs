namespace Client;

/// <summary>What stands for each player in the running scene, by player id. A change of scene begins it anew.</summary>
public sealed class GameObjectData
{
    public Dictionary<string, Component> PlayersDict { get; private set; } = [];
    public Dictionary<string, Component> SRPlayersDict { get; private set; } = [];
    public Dictionary<string, Component> DPGPlayersDict { get; private set; } = [];
    public Dictionary<string, Component> PWPlayerDict { get; private set; } = [];
    public Dictionary<string, Component> PetDict { get; private set; } = [];
    public Dictionary<string, Component> DeadbodyDict { get; private set; } = [];

    /// <summary>Whom the spectators' camera follows.</summary>
    public Component? PWSpectatorCharacter { get; set; }

    public void reset()
    {
        PlayersDict = [];
        SRPlayersDict = [];
        DPGPlayersDict = [];
        PWPlayerDict = [];
        PetDict = [];
        DeadbodyDict = [];
    }
}
