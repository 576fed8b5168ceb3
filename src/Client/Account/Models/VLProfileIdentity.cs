namespace Client;

/// <summary>A device or account with which a player signs in.</summary>
public class VLProfileIdentity
{
    public virtual VLProfileType type { get; set; }
    public virtual string profileId { get; set; } = "";

    public virtual void SetProfileId(string value) => profileId = value;
    public virtual void SetType(VLProfileType value) => type = value;

    /// <summary>Does nothing here. Only identities received from the server have a push id.</summary>
    public virtual void SetPushId(string pushId)
    {
    }
}
