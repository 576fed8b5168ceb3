using Microsoft.Extensions.Logging;
using Protocol;

namespace Server;

/// <summary>Tells of faults in the libraries that answer the calls where the server tells of its own.</summary>
public sealed class FaultLog : ILoggerProvider
{
    public ILogger CreateLogger(string categoryName) => new OfCategory(categoryName);

    public void Dispose()
    {
    }

    sealed class OfCategory(string name) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;
        public bool IsEnabled(LogLevel logLevel) => logLevel != LogLevel.None;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
            ErrorOutput.WriteLine(name + ":", () => $"{name}: {formatter(state, exception)} {exception}".TrimEnd());
    }
}
