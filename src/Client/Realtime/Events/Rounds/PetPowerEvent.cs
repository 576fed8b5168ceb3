namespace Client;

/// <summary>The power of a player's pet has started or ended.</summary>
public sealed class PetPowerEvent : CoreEvent
{
    public bool PetPower;
    public bool PowerCoolDown;
    public string PlayerId = "";
}
