using System.Collections.Concurrent;
using Tmds.DBus.Protocol;

namespace Engine;

/// <summary>The line to the program that shows notices on this desktop. Without one nothing shows.</summary>
sealed class NoticeBus
{
    const string kName = "org.freedesktop.Notifications", kPath = "/org/freedesktop/Notifications", kClick = "default";
    const int kAsTheDesktopLikes = -1;

    readonly SemaphoreSlim mTurn = new(1);

    /// <summary>What the desktop calls the notices, by their tags. A click is heard on another thread than the one that shows.</summary>
    readonly ConcurrentDictionary<string, uint> mNumbers = new();
    DBusConnection? mBus;
    bool mReadsMarkup;

    internal void Show(DesktopNotice notice) => Do(async bus =>
        mNumbers[notice.Tag] = await bus.CallMethodAsync(Notify(bus, notice), static (Message reply, object? _) => reply.GetBodyReader().ReadUInt32(), null)
            .ConfigureAwait(false)).Forget();

    internal void Take(string tag) =>
        Do(bus => mNumbers.TryRemove(tag, out uint number) ? bus.CallMethodAsync(Close(bus, number)) : Task.CompletedTask).Forget();

    /// <summary>The text may be markup, and it holds what players call themselves.</summary>
    internal static string Escape(string text) => text.Replace("&", "&amp;").Replace("<", "&lt;").Replace(">", "&gt;");

    /// <summary>One after the other, and never on the main thread: it may be at rest.</summary>
    async Task Do(Func<DBusConnection, Task> work)
    {
        await mTurn.WaitAsync().ConfigureAwait(false);
        try
        {
            await work(mBus ??= await Connect().ConfigureAwait(false)).ConfigureAwait(false);
        }
        catch (Exception error) when (error is DBusExceptionBase or InvalidOperationException)
        {
            mBus?.Dispose();
            mBus = null;
            App.Post(() => Log.Once($"This desktop shows no notices: {error.Message}"));
        }
        finally
        {
            mTurn.Release();
        }
    }

    async Task<DBusConnection> Connect()
    {
        var bus = new DBusConnection(DBusAddress.Session ?? throw new InvalidOperationException("there is no session bus"));
        await bus.ConnectAsync().ConfigureAwait(false);
        string[] abilities = await bus.CallMethodAsync(Call(bus, "GetCapabilities"),
            static (Message reply, object? _) => reply.GetBodyReader().ReadArrayOfString(), null).ConfigureAwait(false);
        mReadsMarkup = abilities.Contains("body-markup");
        await bus.WatchSignalAsync(kName, kPath, kName, "ActionInvoked", static (Message signal, object? _) => signal.GetBodyReader().ReadUInt32(),
            (Notification<uint> clicked) => OnClicked(clicked), ObserverFlags.None, false).ConfigureAwait(false);
        return bus;
    }

    void OnClicked(Notification<uint> clicked)
    {
        if (clicked.HasValue && mNumbers.FirstOrDefault(notice => notice.Value == clicked.Value).Key is { } tag) DesktopNotices.Choose(tag);
    }

    MessageBuffer Notify(DBusConnection bus, DesktopNotice notice)
    {
        using var message = bus.GetMessageWriter();
        message.WriteMethodCallHeader(kName, kPath, kName, "Notify", "susssasa{sv}i");
        message.WriteString(GameWindow.Title);
        message.WriteUInt32(mNumbers.GetValueOrDefault(notice.Tag));
        message.WriteString(Path.Combine(App.Options.Content, "art", "pictures", $"{App.Options.Icon}.svg"));
        message.WriteString(notice.Title);
        message.WriteString(mReadsMarkup ? Escape(notice.Text) : notice.Text);
        message.WriteArray(new[] { kClick, "" });
        message.WriteDictionary(new Dictionary<string, VariantValue>
        {
            ["desktop-entry"] = GameWindow.Title.ToLowerInvariant(),
            ["urgency"] = VariantValue.Byte((byte)notice.Importance),
        });
        message.WriteInt32(notice.Lasts is { } time ? (int)time.TotalMilliseconds : kAsTheDesktopLikes);
        return message.CreateMessage();
    }

    static MessageBuffer Close(DBusConnection bus, uint number)
    {
        using var message = bus.GetMessageWriter();
        message.WriteMethodCallHeader(kName, kPath, kName, "CloseNotification", "u");
        message.WriteUInt32(number);
        return message.CreateMessage();
    }

    static MessageBuffer Call(DBusConnection bus, string member)
    {
        using var message = bus.GetMessageWriter();
        message.WriteMethodCallHeader(kName, kPath, kName, member);
        return message.CreateMessage();
    }
}
