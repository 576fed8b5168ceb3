/*
 * Presents a ProfileIdentity message as a VLProfileIdentity, writing changes straight to it, so a
 * profile message that contains it is up to date.
 */
using Api;

namespace Client;

/// <summary>An identity backed by a protobuf message.</summary>
public sealed class VLProtoProfileIdentity(ProfileIdentity profileIdentity) : VLProfileIdentity
{
    public ProfileIdentity profileIdentity { get; } = profileIdentity;

    /// <summary>
    /// Cast by number: both enums must use the same numbers.
    /// </summary>
    public override VLProfileType type
    {
        get => (VLProfileType)profileIdentity.Type;
        set => profileIdentity.Type = (ProfileType)value;
    }

    public override string profileId { get => profileIdentity.ProfileId; set => profileIdentity.ProfileId = value; }
    public override void SetPushId(string pushId) => profileIdentity.PushId = pushId;
}
