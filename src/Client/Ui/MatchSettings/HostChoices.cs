using Protocol.Rooms;

namespace Client;

/// <summary>Base class for the local copy of the room's settings. The host edits it and then sends it to the room.</summary>
public abstract class HostChoices
{
    public static readonly ClassicChoices Classic = new();
    static readonly ActorRoomChoices sActorRoom = new();

    public static HostChoices Current => Game.IsACS() ? sActorRoom : Classic;

    protected static GameManager Game => GameManager.GetInstance();

    public abstract GameMode Mode { get; set; }
    public abstract GameMap Map { get; set; }

    /// <summary>True while the settings count as the defaults. Setting this changes no option, unlike <see cref="ResetToDefaults"/>.</summary>
    public abstract bool IsDefault { get; set; }

    /// <summary>Reads the value of an option: seconds, a count, a factor, the index of a named value, or 1 for "on".</summary>
    public abstract float Read(GameSettingOption option);

    /// <summary>Reads the default value of an option. Null if it is unknown.</summary>
    public abstract float? ReadDefault(GameSettingOption option);

    /// <summary>Changes an option. An on/off option is set to <paramref name="isOn"/>, any other to <paramref name="value"/>.</summary>
    public abstract void Write(GameSettingOption option, float value, bool isOn);

    /// <summary>Copies the current settings of the room. Unsent changes are lost.</summary>
    public abstract void TakeFromRoom();

    /// <summary>Returns to the defaults of the mode. Mode and map don't change.</summary>
    public abstract void ResetToDefaults();

    /// <summary>Sends the settings to the room. Does nothing unless the player is the host.</summary>
    public abstract void Send();
}
