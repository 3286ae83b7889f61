/*
 * Follows the curtain of 180 blocks that falls over the picture, lets the scene change behind it
 * and lifts again. ScLoading.LoadLevel starts it, and shell.Curtain finds it while it lives. The
 * tests move the clock to chosen moments, since the order of drop, scene change, lift and removal
 * is what they check. Further cases cover a window that changes its shape, scenes that fail to
 * load, the closing sound and a tap on a block.
 */
using System.Numerics;

namespace Quillfen.Tallyvale.Tests;

public sealed class CurtainTests : IDisposable
{
    // The last of 180 blocks waits 98 times 0.01125 seconds for its drop.
    const double LastDrop = 98 * 0.01125;

    readonly ShellGame shell = new(withContent: true);

    public void Dispose() => shell.Dispose();

    [Fact]
    public void The_scene_changes_behind_the_curtain_and_a_second_call_changes_nothing()
    {
        ScLoading.LoadLevel(SceneNames.Treasure);
        // A call while a curtain is under way is dropped, so Treasure stays the goal and not the
        // menu.
        ScLoading.LoadLevel(SceneNames.MainMenu);
        shell.Game.Run(LastDrop + 0.2);
        var curtain = shell.Curtain!;
        Assert.Equal(180, curtain.m_LGo.Count);
        Assert.Equal(SceneNames.MainMenu, shell.SceneName);

        shell.Game.RunUntil(() => shell.SceneName == SceneNames.Treasure, atMost: 0.5);
        Assert.True(curtain.IsAlive);
        ScLoading.LoadLevel(SceneNames.MainMenu);
        // The last block falls after 1.79 seconds, for half a second.
        shell.Game.Run(2.2);
        Assert.True(curtain.IsAlive);
        // The last block has landed at 1.79 + 0.5 = 2.29 seconds, between the check at 2.2 and
        // this one at 2.5.
        shell.Game.Run(0.3);
        Assert.False(curtain.IsAlive);
        Assert.Equal(SceneNames.Treasure, shell.SceneName);

        ScLoading.LoadLevel(SceneNames.MainMenu);
        shell.Game.RunUntil(() => shell.SceneName == SceneNames.MainMenu);
    }

    /// <summary>
    /// A block waits (column + 9 * row) * 0.01125 seconds. For column 17 in row 9 that is 17 + 81 =
    /// 98 units, or about 1.10 seconds.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(17, 0, 17 * 0.01125)]
    [InlineData(0, 9, 81 * 0.01125)]
    [InlineData(17, 9, LastDrop)]
    public void Each_block_drops_at_its_moment_and_lands_in_its_cell(int column, int row, double wait)
    {
        ScLoading.LoadLevel(SceneNames.Treasure);
        // The blocks are stored row by row from the bottom, 18 to a row, so column 17 of row 9 is
        // index 179, the last one.
        var block = shell.Curtain!.m_LGo[row * 18 + column];
        // The first block has no wait, and Math.Max keeps its run from becoming negative.
        shell.Game.Run(Math.Max(0, wait - 0.03));
        Assert.True(ShellGame.PlaceOf(block).Y > 1.1);

        shell.Game.Run(0.25 + 0.08);
        var place = ShellGame.PlaceOf(block);
        // A cell is a tenth of the picture's height, which is 0.1 * 9 / 16 of its width on a 16:9
        // screen. Column 17 thus begins at about 0.956.
        Assert.Equal(column * 0.1f * 9 / 16, place.X, 0.001);
        Assert.Equal(row * 0.1f, place.Y, 0.001);
    }

    [Theory]
    [InlineData(960, 0, 1280)]
    [InlineData(960, 0.7, 1280)]
    [InlineData(1280, 0.7, 960)]
    public void The_curtain_covers_the_window_when_that_changes_its_shape(int width, double wait, int newWidth)
    {
        shell.World.Screen.Resize(width, 720);
        ScLoading.LoadLevel(SceneNames.Treasure);
        shell.Game.Run(wait);
        shell.World.Screen.Resize(newWidth, 720);
        shell.Game.RunUntil(() => shell.SceneName == SceneNames.Treasure);

        var bottom = shell.Curtain!.m_LGo.Where(static block => ShellGame.PlaceOf(block).Y < 0.01f);
        // Adding half the camera's width counts from the left edge of the picture. Cells are one
        // unit wide, so the bottom row must stand at 0, 1, 2 up to 17, whatever the shape of the
        // window.
        var cells = bottom.Select(static block => block.Position.X + Camera.Main.HalfWidth).Order().ToArray();
        Assert.Equal(18, cells.Length);
        for (var i = 0; i < cells.Length; i++)
            Assert.Equal(i, cells[i], 0.01);
    }

    [Theory]
    [InlineData("Nowhere")]
    [InlineData("Broken")]
    public void A_scene_that_cannot_be_loaded_leads_back_to_the_menu_and_the_curtain_lifts(string scene)
    {
        // "Broken" is defined but throws while it is built, whereas "Nowhere" was never defined.
        // Both must end the same way.
        shell.Define("Broken", static () => throw new InvalidOperationException("no picture"));
        ScLoading.LoadLevel(scene);
        var curtain = shell.Curtain!;
        shell.Game.RunUntil(() => !curtain.IsAlive);
        Assert.Equal(SceneNames.MainMenu, shell.SceneName);
        Assert.Contains(shell.Game.Lines, line => line.Level == LogLevel.Error && line.Text.Contains(scene) && line.Text.Contains("Back to the menu."));
        Assert.Null(shell.Curtain);
    }

    [Fact]
    public void Its_last_sound_waits_silently_through_both_scene_changes()
    {
        ScLoading.LoadLevel(SceneNames.Treasure);
        // The sound is fetched before the scene changes, because the curtain may be gone by the
        // time its end is checked.
        var sound = shell.Curtain!.m_EndSound!;
        shell.Game.RunUntil(() => shell.SceneName == SceneNames.Treasure);
        shell.Game.Run(0.25);
        Assert.False(sound.IsPlaying);
        shell.Game.Run(0.15);
        Assert.True(sound.IsPlaying);
        shell.Game.Run(2);
        Assert.False(sound.IsAlive);
    }

    [Fact]
    public void A_tapped_rod_vanishes_and_its_character_reacts()
    {
        ScLoading.LoadLevel(SceneNames.Treasure);
        shell.Game.Run(1);
        // Index 40 is row 2, column 4. Its wait is 22 * 0.01125, about 0.25 seconds, so it has
        // landed after one second.
        var rod = shell.Curtain!.m_LGo[40].GetBelow<RodSprite>()!;
        // A block's position is the lower left corner of its cell, and half a unit each way leads
        // to the middle.
        shell.Game.Tap(shell.Curtain!.m_LGo[40].Position + new Vector3(0.5f, 0.5f, 0));
        Assert.Equal(0, rod.m_RodSpriteRenderer!.Alpha);
        Assert.StartsWith($"Sound : NUBO {rod.Value:00}_REAC 0", Camera.Main.Owner.Children[^1].Name, StringComparison.Ordinal);
    }
}
