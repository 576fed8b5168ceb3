/*
 * Copies the server's update into properties, of which only updateType can change later:
 * VLStatusService sets it to FORCED for versions below the stable one.
 */
using Api;

namespace Client;

/// <summary>An update that the player must or may install.</summary>
public sealed class VLUpdateInfo(UpdateInfo update)
{
    public string gameId { get; } = update.GameId;
    public string message { get; } = update.Message;
    public string dataAsJson { get; } = update.DataAsJson;
    public string minVersion { get; } = update.MinVersion;
    /// <summary>
    /// The cast checks nothing, so a number without a name in the enum is kept.
    /// </summary>
    public VLUpdateType updateType { get; private set; } = (VLUpdateType)update.Type;
    public VLDeviceType deviceType { get; } = (VLDeviceType)update.Device;

    public void SetUpdateType(VLUpdateType type) => updateType = type;
}
