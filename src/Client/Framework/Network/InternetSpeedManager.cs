/*
 * Pings the current server's host at intervals and keeps the latest result, so that
 * CheckInternetSpeed can answer at once without waiting for the network. OnFrame starts Measure,
 * which stores the ping and then calls ResetCounter to let the next interval begin. The first
 * instance outlives scene changes, and a later one destroys its node.
 */
using Client;
using Engine;

namespace Tarsel.Networking;

/// <summary>Judges the line to the server by how quickly it answers; a single slow answer is forgiven.</summary>
public sealed class InternetSpeedManager : Component
{
    const float pingTime = 5;
    const int kTolerated = 2;

    float currentTime;
    bool checkingSpeed;
    int checkCounter = kTolerated;
    int currentPing;

    public static InternetSpeedManager? Instance
    {
        get => field.IsAlive() ? field : null;
        private set;
    }

    protected override void OnCreated()
    {
        if (Instance != null)
        {
            Node.Destroy();
            return;
        }
        Instance = this;
        Node.Lasts = true;
    }

    protected override void OnFrame()
    {
        // No time is added while a ping runs, so the wait counts from its end.
        if (checkingSpeed || (currentTime += Clock.Delta) < pingTime) return;
        checkingSpeed = true;
        Measure().Forget();
    }

    public bool CheckInternetSpeed()
    {
        if ((currentPing >= 0 && currentPing < GameSettingsManager.ConfigDetails.MaxPing) || checkCounter < 1)
        {
            checkCounter = kTolerated;
            return true;
        }
        checkCounter--;
        return false;
    }

    public void ResetCounter() => (currentTime, checkingSpeed) = (0, false);

    async Task Measure()
    {
        currentPing = await NetworkPingManager.PingAddress(ServerAddress.Current.Host);
        ResetCounter();
    }
}
