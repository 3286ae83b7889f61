using System.ComponentModel;
using System.Diagnostics;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A sound server of the test's own. Its devices play to nobody, but can be listened to.</summary>
public sealed class SoundServer : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("sound-server-");
    Process? server;

    public SoundServer()
    {
        try
        {
            Run("pulseaudio", "--version").Dispose();
        }
        catch (Win32Exception)
        {
            Assert.Skip("There is no PulseAudio for a sound server.");
        }
        // Otherwise this server itself would bring the sound to another device. Those of other systems do not.
        File.WriteAllText(Settings, "[pulse]\nallow-moves=false");
    }

    /// <summary>For the environment of a program that shall play here.</summary>
    public string[] Variables => [$"PULSE_SERVER={Address}", $"ALSOFT_CONF={Settings}"];

    string Settings => Path.Combine(folder.FullName, "openal.conf");
    string Address => $"unix:{Path.Combine(folder.FullName, "socket")}";

    public void Start()
    {
        server = Run("pulseaudio", "-n", "--daemonize=no", "--use-pid-file=no", "--exit-idle-time=-1",
            "-L", $"module-native-protocol-unix socket={folder.FullName}/socket auth-anonymous=1", "-L", "module-null-sink sink_name=speakers");
        PlayedGame.Expect("speakers", () => Do("get-default-sink"));
    }

    public void Stop()
    {
        server?.Kill();
        server?.WaitForExit();
        server?.Dispose();
        server = null;
    }

    /// <summary>Plugs in a device that everything shall play through. The answer is what to unplug.</summary>
    public string PlugIn(string device)
    {
        var plug = Do("load-module", "module-null-sink", $"sink_name={device}");
        Do("set-default-sink", device);
        return plug;
    }

    public void Unplug(string plug) => Do("unload-module", plug);

    /// <summary>Waits for any sound from this device.</summary>
    public bool Hears(string device)
    {
        using var ear = Run("timeout", "60", "parec", $"--device={device}.monitor", "--latency-msec=50");
        var piece = new byte[4096];
        var isHeard = false;
        while (!isHeard && ear.StandardOutput.BaseStream.Read(piece) is > 0 and var count)
            isHeard = piece.AsSpan(0, count).ContainsAnyExcept((byte)0);
        ear.Kill(entireProcessTree: true);
        return isHeard;
    }

    public void Dispose()
    {
        Stop();
        folder.Delete(recursive: true);
    }

    string Do(params string[] command)
    {
        using var control = Run("pactl", command);
        return control.StandardOutput.ReadToEnd().Trim();
    }

    Process Run(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["PULSE_SERVER"] = Address;
        start.Environment["HOME"] = start.Environment["XDG_RUNTIME_DIR"] = folder.FullName;
        return Process.Start(start)!;
    }
}
