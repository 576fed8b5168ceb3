using Protocol.Rooms;

namespace Client;

/// <summary>The settings of a classic room as its host edits them. They are always sent together.</summary>
public sealed class ClassicChoices : HostChoices
{
    /// <summary>Mode that is assumed where the actual one is unknown.</summary>
    public const GameMode kUsualMode = GameMode.MURDER_MYSTERY;

    readonly Dictionary<GameMode, GameSettings> mDefaults = [];

    public GameSettings Edited { get; private set; } = new() { Mode = kUsualMode, IsDefault = true };

    public override GameMode Mode { get => Edited.Mode; set => Edited.Mode = value; }
    public override GameMap Map { get => Edited.Map; set => Edited.Map = value; }
    public override bool IsDefault { get => Edited.IsDefault; set => Edited.IsDefault = value; }

    public override float Read(GameSettingOption option) => Edited.Read(option);
    public override float? ReadDefault(GameSettingOption option) => mDefaults.GetValueOrDefault(Mode)?.Read(option);
    public override void Write(GameSettingOption option, float value, bool isOn) => Edited.Write(option, value, isOn);

    public override void TakeFromRoom()
    {
        if (Game.GameData.Game?.GameSettings is not { } settings) return;
        Edited = settings.Clone();
        if (!settings.IsDefault) return;
        // Settings count as default even if the host has locked the room or hidden its code.
        var defaults = settings.Clone();
        defaults.LockRoom = false;
        defaults.HideRoomCode = false;
        mDefaults[Mode] = defaults;
    }

    /// <summary>Returns to the defaults of the mode. If these were never received, the server applies them once the settings are sent.</summary>
    public override void ResetToDefaults()
    {
        var map = Map;
        bool isPublic = Edited.IsPublic;
        Edited = (mDefaults.GetValueOrDefault(Mode) ?? Edited).Clone();
        Edited.Map = map;
        Edited.IsPublic = isPublic;
        Edited.IsDefault = true;
        Edited.LockRoom = false;
        Edited.HideRoomCode = false;
    }

    public override void Send()
    {
        if (Game.GameData is { Game: not null } room && room.IsHost()) Game.SFS.UpdateGameSettings(Edited);
    }
}
