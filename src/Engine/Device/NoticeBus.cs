using System.Collections.Concurrent;
using Tmds.DBus.Protocol;

namespace Engine;

/// <summary>D-Bus connection to the desktop's notification service. Without such a service, nothing is shown.</summary>
sealed class NoticeBus
{
    // The service and its interface have the same name.
    const string kService = "org.freedesktop.Notifications", kPath = "/org/freedesktop/Notifications", kDefaultAction = "default";
    const int kDefaultTimeout = -1;

    readonly SemaphoreSlim mLock = new(1);

    /// <summary>Ids that the desktop gave to the notifications, by tag. Also read by another thread, which reports clicks.</summary>
    readonly ConcurrentDictionary<string, uint> mIds = new();
    DBusConnection? mBus;
    bool mSupportsMarkup;

    internal void Show(DesktopNotice notice) => RunInTurn(async bus =>
    {
        var id = bus.CallMethodAsync(NotifyMessage(bus, notice), static (Message reply, object? _) => reply.GetBodyReader().ReadUInt32(), readerState: null);
        mIds[notice.Tag] = await id.ConfigureAwait(false);
    }).Forget();

    /// <summary>Removes a notification from the desktop.</summary>
    internal void Remove(string tag) => RunInTurn(async bus =>
    {
        if (mIds.TryRemove(tag, out uint id)) await bus.CallMethodAsync(CloseMessage(bus, id)).ConfigureAwait(false);
    }).Forget();

    /// <summary>Escapes markup, since the text may contain names of players.</summary>
    internal static string Escape(string text) => text.Replace("&", "&amp;").Replace("<", "&lt;").Replace(">", "&gt;");

    /// <summary>Runs calls to the desktop one after the other. They avoid the main thread, which would continue them only once per frame.</summary>
    async Task RunInTurn(Func<DBusConnection, Task> work)
    {
        await mLock.WaitAsync().ConfigureAwait(false);
        try
        {
            mBus ??= await Connect().ConfigureAwait(false);
            await work(mBus).ConfigureAwait(false);
        }
        catch (Exception error) when (error is DBusExceptionBase or InvalidOperationException)
        {
            mBus?.Dispose();
            mBus = null;
            App.Post(() => Log.Once($"This desktop shows no notices: {error.Message}"));
        }
        finally
        {
            mLock.Release();
        }
    }

    async Task<DBusConnection> Connect()
    {
        var bus = new DBusConnection(DBusAddress.Session ?? throw new InvalidOperationException("there is no session bus"));
        await bus.ConnectAsync().ConfigureAwait(false);
        string[] abilities = await bus.CallMethodAsync(MessageFor(bus, "GetCapabilities"),
            static (Message reply, object? _) => reply.GetBodyReader().ReadArrayOfString(), readerState: null).ConfigureAwait(false);
        mSupportsMarkup = abilities.Contains("body-markup");
        await bus.WatchSignalAsync(kService, kPath, kService, "ActionInvoked", static (Message signal, object? _) => signal.GetBodyReader().ReadUInt32(),
            (Notification<uint> clicked) => OnClicked(clicked), ObserverFlags.None, emitOnCapturedContext: false).ConfigureAwait(false);
        return bus;
    }

    void OnClicked(Notification<uint> clicked)
    {
        if (!clicked.HasValue) return;
        string? tag = mIds.FirstOrDefault(notice => notice.Value == clicked.Value).Key;
        if (tag is not null) DesktopNotices.Choose(tag);
    }

    MessageBuffer NotifyMessage(DBusConnection bus, DesktopNotice notice)
    {
        using var message = bus.GetMessageWriter();
        message.WriteMethodCallHeader(kService, kPath, kService, "Notify", signature: "susssasa{sv}i");
        message.WriteString(GameWindow.Title);
        uint replacedId = mIds.GetValueOrDefault(notice.Tag); // 0 for a new notification
        message.WriteUInt32(replacedId);
        message.WriteString(Path.Combine(App.Options.Content, "art", "pictures", $"{App.Options.Icon}.svg"));
        message.WriteString(notice.Title);
        message.WriteString(mSupportsMarkup ? Escape(notice.Text) : notice.Text);
        message.WriteArray(new[] { kDefaultAction, "" }); // id and label of the action that a click starts
        message.WriteDictionary(new Dictionary<string, VariantValue>
        {
            ["desktop-entry"] = GameWindow.Title.ToLowerInvariant(),
            ["urgency"] = VariantValue.Byte((byte)notice.Importance),
        });
        message.WriteInt32(notice.Lasts is { } time ? (int)time.TotalMilliseconds : kDefaultTimeout);
        return message.CreateMessage();
    }

    static MessageBuffer CloseMessage(DBusConnection bus, uint id)
    {
        using var message = bus.GetMessageWriter();
        message.WriteMethodCallHeader(kService, kPath, kService, "CloseNotification", signature: "u");
        message.WriteUInt32(id);
        return message.CreateMessage();
    }

    static MessageBuffer MessageFor(DBusConnection bus, string member)
    {
        using var message = bus.GetMessageWriter();
        message.WriteMethodCallHeader(kService, kPath, kService, member);
        return message.CreateMessage();
    }
}
