using Protocol.Rooms;

namespace Client;

/// <summary>Shows one power of a pet: its effect and how it is used.</summary>
public sealed class PetPowerScript : Component
{
    [Field] Label primaryPowerInfo = null!;
    [Field] Label secondaryPowerInfo = null!;
    [Field] Image powerSprite = null!;

    public void SetPowerInfo(string effect, string use, PetPowerType type, GameMode mode)
    {
        Node.Active = true;
        primaryPowerInfo.Text = effect;
        secondaryPowerInfo.Text = use;
        string icon = type switch
        {
            PetPowerType.Shield => "power_shield",
            PetPowerType.DevilKill => MatchTraits.Of(mode).Hunters == HunterKind.Cops ? "action_catch" : "action_kill",
            PetPowerType.PumbleSpeed => "stat_speed",
            PetPowerType.AutoTaskCount => "task",
            // An eye, for the power to see farther.
            _ => "spectate",
        };
        powerSprite.Sprite = IconManager.Instance.GetIconSprite(icon);
    }
}
