namespace Client;

/// <summary>What stands for each player in the running scene, by player id, and what figures are dressed from. A change of scene begins it anew.</summary>
public sealed class GameObjectData
{
    public Dictionary<string, AcsLobbyPlayerController> PlayersDict { get; private set; } = [];
    /// <summary>Everybody in mansion and prison.</summary>
    public Dictionary<string, ClassicFigure> ClassicFigures { get; private set; } = [];
    /// <summary>Everybody in the playground and on the island.</summary>
    public Dictionary<string, ClassicFigure> SRPlayersDict { get; private set; } = [];
    public Dictionary<string, Component> DPGPlayersDict { get; private set; } = [];
    public Dictionary<string, Component> PWPlayerDict { get; private set; } = [];
    public Dictionary<string, Component> PetDict { get; private set; } = [];
    public Dictionary<string, Component> DeadbodyDict { get; private set; } = [];

    /// <summary>What is open between me and the map.</summary>
    internal HashSet<Component> PanelsOverMap { get; private set; } = [];

    /// <summary>Whom the spectators' camera follows.</summary>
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

    /// <summary>Takes away the bodies that the room no longer has a place for.</summary>
    public void ClearupNeededDeadBodies()
    {
        var game = GameManager.GetInstance();
        foreach (var (id, body) in DeadbodyDict.ToArray())
        {
            // who was killed, left and came back to watch is not alive again
            if (game.GameData.GetPlayerById(id) is { IsDead: false, IsSpectator: false } or { DeadAt: not null }) continue;
            game.DestroyBody(body);
            DeadbodyDict.Remove(id);
        }
    }
}
