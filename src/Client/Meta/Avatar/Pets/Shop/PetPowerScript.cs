namespace Client;

/// <summary>One power of a pet: what it gives, and how.</summary>
public sealed class PetPowerScript : Component
{
    [Field] Label primaryPowerInfo = null!;
    [Field] Label secondaryPowerInfo = null!;

    public void SetPowerInfo(string first, string second)
    {
        Node.Active = true;
        primaryPowerInfo.Text = first;
        secondaryPowerInfo.Text = second;
    }
}
