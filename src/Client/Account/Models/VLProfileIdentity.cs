namespace Client;

/// <summary>One device or account through which a player signs in.</summary>
public class VLProfileIdentity
{
    public virtual VLProfileType type { get; set; }
    public virtual string profileId { get; set; } = "";

    public virtual void SetProfileId(string value) => profileId = value;
    public virtual void SetType(VLProfileType value) => type = value;

    /// <summary>Only identities that the server knows take a push id.</summary>
    public virtual void SetPushId(string pushId)
    {
    }
}
