namespace Client;

/// <summary>The figures of the running scene by player id, and the data that they are dressed with. Each scene begins with new lists.</summary>
public sealed class GameObjectData
{
    /// <summary>Figures in a lobby.</summary>
    public Dictionary<string, AcsLobbyPlayerController> PlayersDict { get; private set; } = [];
    /// <summary>Figures in the mansion or the prison.</summary>
    public Dictionary<string, ClassicFigure> ClassicFigures { get; private set; } = [];
    /// <summary>Figures in the Playground or on its island.</summary>
    public Dictionary<string, ClassicFigure> SRPlayersDict { get; private set; } = [];
    /// <summary>Figures at a Pool Party.</summary>
    public Dictionary<string, Component> DPGPlayersDict { get; private set; } = [];
    /// <summary>Characters in a shooter match.</summary>
    public Dictionary<string, Component> PWPlayerDict { get; private set; } = [];
    public Dictionary<string, Component> PetDict { get; private set; } = [];
    public Dictionary<string, Component> DeadbodyDict { get; private set; } = [];

    /// <summary>Panels that are open above the map. The player stands still as long as there are any.</summary>
    internal HashSet<Component> PanelsOverMap { get; private set; } = [];

    /// <summary>The local player's ghost in a shooter match. May be a destroyed one from an earlier match.</summary>
    public Component? PWSpectatorCharacter { get; set; }

    public List<ColorInfo> Colors { get; set; } = [];
    public PlayerSpineColorAttachments PlayerColorAttachmentsInfo { get; set; } = new();
    public CustomizatonInfo CustomizationData { get; set; } = new();

    public GameObjectData() => reset();

    public void reset()
    {
        PlayersDict = [];
        ClassicFigures = [];
        SRPlayersDict = [];
        DPGPlayersDict = [];
        PWPlayerDict = [];
        PetDict = [];
        DeadbodyDict = [];
        PanelsOverMap = [];
        LoadColors();
        LoadUncolorAttachments();
        LoadCustomizationData();
    }

    public void LoadColors()
    {
        var avatarColorData = new AvatarColorData();
        avatarColorData.Load();
        if (avatarColorData.colors is { } colors) Colors = [.. colors];
    }

    public void LoadUncolorAttachments()
    {
        if (Content.Get<PlayerSpineConfigs>(PlayerSpineConfigs.kPath) is not { } lists) return;
        var slots = PlayerColorAttachmentsInfo;
        slots.UncolorAttachments = lists.mUncolorAttachments ?? slots.UncolorAttachments;
        slots.ShadowAttachments = lists.mShadowAttachments ?? slots.ShadowAttachments;
        slots.HighlightAttachments = lists.mHighlightAttachments ?? slots.HighlightAttachments;
    }

    public void LoadCustomizationData() => CustomizationData = ConfigFile.Read<CustomizatonInfo>("jsons/zor_customization");

    public void LoadCustomizationData(string? jsonString) => CustomizationData = ConfigFile.Parse<CustomizatonInfo>(jsonString) ?? CustomizationData;

    /// <summary>Removes the bodies for which the room no longer has a place of death. The figure of a living player removes its own.</summary>
    public void ClearupNeededDeadBodies()
    {
        var game = GameManager.GetInstance();
        foreach (var (id, body) in DeadbodyDict.ToArray())
        {
            var player = game.GameData.GetPlayerById(id);
            // Players who were killed, left and came back as spectators don't count as dead either. Only this method removes their bodies.
            bool removesOwnBody = player is { IsDead: false, IsSpectator: false };
            bool hasPlaceOfDeath = player is { DeadAt: not null };
            if (removesOwnBody || hasPlaceOfDeath) continue;
            game.DestroyBody(body);
            DeadbodyDict.Remove(id);
        }
    }
}
