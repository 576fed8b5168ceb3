namespace Client;

/// <summary>A pet's power began or ended.</summary>
public sealed class PetPowerEvent : CoreEvent
{
    public bool PetPower;
    public bool PowerCoolDown;
    public string PlayerId = "";
}
