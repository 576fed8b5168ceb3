namespace Client;

/// <summary>The power of a player's pet has started or ended.</summary>
public sealed class PetPowerEvent : CoreEvent
{
    /// <summary>True if the power has started, false if it has ended.</summary>
    public bool PetPower;

    /// <summary>Always false.</summary>
    public bool PowerCoolDown;
    public string PlayerId = "";
}
