using Protocol.Rooms;

namespace Client;

/// <summary>The host's working copy of the room's settings, whichever kind the room is. Nothing holds before the room has answered.</summary>
public abstract class HostChoices
{
    public static readonly ClassicChoices Classic = new();
    static readonly ActorRoomChoices sActorRoom = new();

    public static HostChoices Current => Game.IsACS() ? sActorRoom : Classic;

    protected static GameManager Game => GameManager.GetInstance();

    public abstract GameMode Mode { get; set; }
    public abstract GameMap Map { get; set; }
    public abstract bool IsDefault { get; set; }

    /// <summary>Seconds, counts, factors, the index of a named value, or 1 for "on".</summary>
    public abstract float Read(GameSettingOption option);

    /// <summary>Null when the room has never told it.</summary>
    public abstract float? ReadDefault(GameSettingOption option);
    public abstract void Write(GameSettingOption option, float value, bool isOn);

    /// <summary>Forgets what was not sent.</summary>
    public abstract void TakeFromRoom();

    /// <summary>The rules that the mode comes with; mode and map stay.</summary>
    public abstract void ResetToDefaults();

    /// <summary>Only the host's word counts.</summary>
    public abstract void Send();
}
